using Zonkle.Engine.Scenes;
using Zonkle.Game.App;
using Zonkle.Game.Board;
using Zonkle.Game.Masters;

namespace Zonkle.TirelessPlayer;

/// <summary>The boosts and hired Masters that the player has put on a board and that haven't worked yet.</summary>
internal sealed class Stakes
{
    private readonly Dictionary<string, int> _idle = [];
    private BoardManager? _board;
    private bool _hasShot;
    private bool _couldShoot;

    public int this[string thing] => _idle.GetValueOrDefault(thing);

    /// <summary>The lightning's target is chosen: that can't be taken back, like a ball that was fired.</summary>
    private static bool IsLightningOnItsWay => SharedManagers.boostManager.rockIt is { } lightning && lightning.IsActive() && !lightning.CanDeactivate();

    /// <summary>Follows the player from frame to frame, and tells what he has lost by leaving a board.</summary>
    public string[] Follow(Change change)
    {
        if (_board is not null)
            foreach (string thing in change.Things) Note(thing, change[thing]);
        string[] lost = [];
        BoardManager? board = Managers.InstanceInitialized() ? Managers.boardManager.Alive() : null;
        if (!ReferenceEquals(board, _board))
        {
            lost = [.. _idle.Keys.Where(thing => _idle[thing] > 0)];
            _idle.Clear();
            (_board, _hasShot) = (board, false);
        }
        _couldShoot = board?.canShoot == true;
        if (board?.state == BoardManager.State.ShotInProgress || IsLightningOnItsWay)
        {
            _hasShot = true;
            _idle.Clear();
        }
        return lost;
    }

    private void Note(string thing, int number)
    {
        // Plays with a Master are only counted as long as they are there.
        if (IsPlay(thing) && (number < 0 || this[thing] > 0)) _idle[thing] = this[thing] - number;
        else if (Account.IsUse(thing) && (number < 0 || !_hasShot || (_couldShoot && WorksOnShot(thing)))) _idle[thing] = this[thing] + number;
    }

    public static bool IsPlay(string thing) => thing.StartsWith("Credit", StringComparison.Ordinal);

    private static bool WorksOnShot(string use) =>
        Enum.GetValues<Boost.BoostType>().Any(type => Account.UseOf(type.ToString()) == use && SharedManagers.boostManager.GetBoost(type)?.isForBoard == false);
}
