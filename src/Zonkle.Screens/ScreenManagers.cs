using Zonkle.Game.Board;
using Zonkle.Screens.Results;

namespace Zonkle.Screens;

/// <summary>The managers of a board that stand above its rules, asked for as all others are.</summary>
public static class ScreenManagers
{
    extension(Managers)
    {
        public static PointOfLossPurchaseManager pointOfLossPurchaseManager => Managers.boardManager.Node.Require<PointOfLossPurchaseManager>();
        public static DebugMenuManager debugMenuManager => Managers.boardManager.Node.Require<DebugMenuManager>();
    }
}
