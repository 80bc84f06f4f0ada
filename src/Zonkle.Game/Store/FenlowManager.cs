namespace Zonkle.Game.Store;

/// <summary>The studio's own advertisements at places of the game. There are none yet.</summary>
public static class FenlowManager
{
    public static void ShowPlacement(string location) { }
}
