namespace Zonkle.Engine;

/// <summary>What the game is called in its windows, messages and notices.</summary>
public static class Product
{
    public const string Name = "Zonkle";
}
