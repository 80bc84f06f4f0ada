using Zonkle.Engine.Scenes;
using Zonkle.Game;
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Progress;

namespace Zonkle.TirelessPlayer;

/// <summary>The boosts and hired Masters that the player has put on a board and that haven't worked yet.</summary>
internal sealed class Stakes
{
    private readonly Dictionary<string, int> _idle = [];
    private BoardManager? _board;
    private bool _isBallFired;

    /// <summary>How many of a thing are at stake. Boosts are listed under the names that <see cref="Account.UseOf"/> gives their uses.</summary>
    public int this[string thing] => _idle.GetValueOrDefault(thing);

    /// <summary>The lightning's target is chosen: that can't be taken back.</summary>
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
            _board = board;
            if (board is not null) board.OnBallShot += () => _isBallFired = true;
        }
        if (_isBallFired) _idle.Clear();
        else if (IsLightningOnItsWay) _idle.Remove(Account.UseOf(nameof(Boost.BoostType.RockIt)));
        _isBallFired = false;
        return lost;
    }

    private void Note(string thing, int number)
    {
        // Plays with a Master are only counted as long as they are there: a new one may be a gift.
        if (IsPlay(thing)) number = number < 0 || this[thing] > 0 ? -number : 0;
        else if (!ComesBack(thing)) return;
        _idle[thing] = Math.Max(0, this[thing] + number);
    }

    public static bool IsPlay(string thing) => thing.StartsWith("Credit", StringComparison.Ordinal);

    private static bool ComesBack(string use) =>
        Enum.GetValues<Boost.BoostType>().Any(type => Account.UseOf(type.ToString()) == use && SharedManagers.boostManager.GetBoost(type)?.comesBack == true);
}
