namespace Zonkle.Screens;

/// <summary>Holds what a menu of cheats would be made of.</summary>
public sealed class CheatMenuManager : Component
{
    public const int CHEAT_SCORE = 2;

    public Template[] cheatButtonTemplates = [];
}
