namespace Zonkle.Engine;

/// <summary>What the system calls the game: in windows and notices, and as the folder of its saves.</summary>
public static class Product
{
    public const string Name = "Zonkle";
}
