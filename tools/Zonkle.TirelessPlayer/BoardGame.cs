namespace Zonkle.TirelessPlayer;

/// <summary>A player who plays one board after the other, in every way he can think of.</summary>
internal static class BoardGame
{
    public static void Play(QuietGame game) { }
}
