using Zonkle.Game.Boosts;

namespace Zonkle.Game;

/// <summary>Adds the manager of the player's boosts to <see cref="SharedManagers"/>, where all managers are found that outlive the scenes.</summary>
public static class GameManagers
{
    extension(SharedManagers)
    {
        public static BoostManager boostManager => SharedManagers.Find<BoostManager>();
    }
}
