namespace Zonkle.Screens.Map;

/// <summary>The order in which the map comes to life: the levels first, last the manager that looks at all the others.</summary>
public static class MapOrder
{
    public const int Levels = -60;
    public const int Background = -50;
    public const int Interface = -40;
    public const int Nodes = -20;
    public const int Gates = 40;
    public const int Manager = 50;
}
