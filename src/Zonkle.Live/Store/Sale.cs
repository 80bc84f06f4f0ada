namespace Zonkle.Live.Store;

public enum SaleKind { Boosts, Lives, Gate, Coins }

/// <summary>Something that is for sale on a screen.</summary>
/// <param name="Place">One of <see cref="Game.Place"/>.</param>
/// <param name="Item">The name that the servers know.</param>
/// <param name="Number">The price in cents; in the coin store, how many coins are sold.</param>
public sealed record Sale(SaleKind Kind, string Place, string Item, int Number = 0);
