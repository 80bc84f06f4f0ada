/*
 * Puts a recording ICannonLoad into the cannon and checks which of its methods the cannon calls
 * while aiming, on a shot and when switched off. The constructor runs the game briefly, so guide
 * calls are already recorded when a test begins.
 */
using System.Numerics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Cannon;

namespace Zonkle.Game.Tests.Board.Cannon;

public sealed class CannonLoadTests : IDisposable
{
    private readonly ShootingRange _range = new();
    private readonly Load _load = new();

    public CannonLoadTests()
    {
        _range.Cannon.load = _load;
        _range.Game.Run(0.1f);
    }

    public void Dispose() => _range.Dispose();

    [Fact]
    public void Several_balls_show_their_own_guide_and_fly_in_place_of_the_one()
    {
        // The guide is drawn again on each frame, so only the distinct names are compared.
        Assert.Equal(["guide"], _load.Calls.Distinct());
        Assert.Empty(_range.Cannon.GetSimulationPath());
        _load.Calls.Clear();

        Assert.True(_range.Cannon.Shoot(true, true));
        Assert.Equal(["launch"], _load.Calls);
        // The cannon lets go of the load after the launch, so the next shot is an ordinary one
        // again.
        Assert.Null(_range.Cannon.load);
        Assert.Equal(BoardManager.State.ShotInProgress, Managers.boardManager.state);
    }

    [Fact]
    public void A_cannon_that_is_switched_off_gives_them_back()
    {
        // Removes the guide calls from the constructor, leaving only what the switch-off causes.
        _load.Calls.Clear();
        _range.Cannon.DisableShooterForCurrentShot();
        Assert.Equal(["unload"], _load.Calls);
        Assert.Null(_range.Cannon.load);
    }

    private sealed class Load : ICannonLoad
    {
        public List<string> Calls { get; } = [];

        public IReadOnlyList<Ball> balls { get; } = [];

        public void Launch(Vector3 direction) => Calls.Add("launch");

        public void DrawGuide(GuideRenderer guide) => Calls.Add("guide");

        public void Unload() => Calls.Add("unload");
    }
}
