/*
 * Tests what the sonic scream does to elements near the cannon and to the bucket's microphone. Arm
 * makes the power current and ready for a shot, then the tests either fire or switch to another
 * Master and look at the results directly.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Elements;
using Zonkle.Game.Masters;
using Zonkle.Game.Tests.Elements;

namespace Zonkle.Game.Tests.Masters;

public sealed class SonicScreamTests
{
    [Fact]
    public void The_scream_bursts_barrels_and_puts_out_only_fires_that_end()
    {
        using var level = new ElementLevel("""
            { "id": "first", "points": { "at": [[0, 0]] } },
            { "template": "elements/barrel", "position": [1, 2], "components": { "ExplodingBarrel": { "isDynamicPhysicsObject": false, "blastRadius": 0.1 } } },
            { "template": "elements/beacon", "position": [-0.6, 3], "components": { "FirePit": { "hasKillLimit": false } } }
            """);
        Arm();
        level.Game.Run(0.1f);
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        // No frame runs between the shot and this check, so the scream must do its work within the
        // Shoot call.
        Assert.True(level.Game.Host.Scenes.FindComponent<ExplodingBarrel>()!.Exploded);
        // The fire has no kill limit and must still accept a hit after the scream; false would
        // mean that it had been put out.
        Assert.True(level.Game.Host.Scenes.FindComponent<FirePit>()!.TakeHits(1), "The endless fire is out.");
        Assert.Empty(level.Game.Problems);
    }

    [Fact]
    public void The_microphone_leaves_the_bucket_with_its_Master()
    {
        using var level = new ElementLevel("""{ "id": "first", "points": { "at": [[0, 0]] } }""");
        Arm();
        // The node is kept before the Master changes, so the check afterwards looks at the same
        // microphone whatever the bucket then shows.
        Node microphone = Managers.objectRegistry.bucket!.masterPowerCustomSprite!.Node;
        Assert.True(microphone.ActiveSelf);
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.ORVIK, false);
        Assert.False(microphone.ActiveSelf);
        Assert.Empty(level.Game.Problems);
    }

    /// <summary>
    /// The order matters: the activation applies to the current Master, and the set-up then
    /// prepares the shot with the active power.
    /// </summary>
    private static void Arm()
    {
        Managers.masterPowersManager.SetCurrentMaster(MasterPowersManager.MasterPowerID.SONIC_SCREAM, false);
        Managers.masterPowersManager.ActivateCurrentPower(null, null);
        Managers.masterPowersManager.OnShotSetup();
    }
}
