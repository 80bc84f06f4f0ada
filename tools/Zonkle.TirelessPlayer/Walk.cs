namespace Zonkle.TirelessPlayer;

/// <summary>A player who wanders about the map, its dialogs and shops, and sometimes plays a board.</summary>
public static class Walk
{
    public static void Play(QuietGame game) { }
}
