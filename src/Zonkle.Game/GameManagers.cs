using Zonkle.Game.Boosts;

namespace Zonkle.Game;

/// <summary>The manager of the player's boosts, asked for as all others that outlive the scenes.</summary>
public static class GameManagers
{
    extension(SharedManagers)
    {
        public static BoostManager boostManager => SharedManagers.Find<BoostManager>();
    }
}
