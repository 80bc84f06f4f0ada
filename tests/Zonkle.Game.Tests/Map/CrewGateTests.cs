/*
 * Tests the gates on the map from the save to the raft's arrival in the level behind.
 * CrewGateManager decides on a gate's state, PersistedDataManager keeps which gate is active and
 * whether it is done, and MetaMapCrewGate and the dialogs show it. Opening the map completes gates
 * by itself, so tests of a closed gate go through ShutGate, which activates it afterwards. From
 * there coins, friends, a pass, a Master heart or time open it, and the clock must run before the
 * effects show.
 */
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Boosts;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Friends;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Map;
using GateState = Zonkle.Screens.Map.MetaMapCrewGate.CrewGateState;

namespace Zonkle.Game.Tests.Map;

/// <summary>The map with a level behind its first gate.</summary>
public sealed class CrewGateTests : IDisposable
{
    private const string Behind = "level016";

    private readonly TestGame _game = new((Behind, TestGame.EmptyScene));

    /// <summary>
    /// Map and Gates have something to return only once the map has been loaded, so a test calls
    /// OpenMap or ShutGate before using them.
    /// </summary>
    private static MetaMapManager Map => MetaMapManager.instance!;

    private static CrewGateManager Gates => CrewGateManager.instance!;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private GUICrewGateDialog? Dialog => _game.Host.Scenes.FindComponent<GUICrewGateDialog>();

    public CrewGateTests()
    {
        // The test's own content folder has a scene just for the level behind the gate; the real
        // map is copied in because its nodes and gates are what is tested.
        File.Copy(Path.Combine(ContentFolder.Find(), "scenes/metamap.json"), Path.Combine(_game.Host.Content.Folder, "scenes/metamap.json"));
        WriteList(16);
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("")]
    [InlineData(Behind)]
    public void No_gate_ever_blocks_the_way(string gateOfAnOldSave)
    {
        TestGame.WinLevels(16, opensNext: false);
        Saved.UnlockLevel(Behind);
        // Imitates a save in which this gate was left active with six hours to go. Both rows must
        // end in the same state.
        if (gateOfAnOldSave.Length > 0) Saved.ActivateCrewGate(gateOfAnOldSave, 6);
        OpenMap();

        // Completion goes on to the last gate, level031, although the list ends at level016.
        // level015 has no gate behind it and is therefore Invalid.
        Assert.Equal(("level031", true), (Saved.GetCrewGateName(), Saved.IsCrewGateCompleted()));
        Assert.Equal([GateState.Complete, GateState.Complete, GateState.Invalid], new[] { Behind, "level031", "level015" }.Select(Gates.GetCrewGateState));
        Assert.False(Map.GetNodeForLevel(Behind)!.isLocked);
        MetaMapCrewGate gate = Assert.Single(_game.Host.Scenes.FindComponents<MetaMapCrewGate>());
        Assert.False(gate.Node.Require<BoxCollider>().Enabled);
        // Brings a negative angle into the range that the sprite reports: -90 becomes 270, while
        // 90 stays 90.
        Assert.Equal((gate.openAngle + 360f) % 360f, gate.lockedGateSprite.LocalEuler.Z, 0.01f);
        IEnumerable<Node> landscapes = _game.Host.Scenes.FindComponents<MetaMapStageBackground>().SelectMany(static stage => stage.pictures);
        Assert.All(landscapes.SelectMany(static picture => picture.GetAllBelow<SpriteRenderer>()), static picture => Assert.Equal(Color.White, picture.Color));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_map_can_do_without_gates()
    {
        TestGame.WinLevels(15);
        OpenMap();
        // The gates are taken away between two visits, so the second one finds a save that was
        // made with gates and a manager without any.
        SharedManagers.levelManager.crewGateLevels = [];
        TestGame.WinLevels(16, opensNext: false);
        OpenMap();
        // The manager goes on with its other work.
        Assert.False(Map.GetNodeForLevel(Behind)!.isLocked);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void The_way_to_the_last_gate_leads_past_all_before_it()
    {
        OpenMap();
        // With no hours to wait the gate is Ready at once, and the one after it stays Hidden. Only
        // completing the first makes the second appear, as Locked.
        Saved.ActivateCrewGate(Behind, 0);
        Assert.Equal((GateState.Ready, GateState.Hidden), (Gates.GetCrewGateState(Behind), Gates.GetCrewGateState("level031")));
        Saved.MarkCrewGateComplete();
        Assert.Equal((GateState.Complete, GateState.Locked), (Gates.GetCrewGateState(Behind), Gates.GetCrewGateState("level031")));
    }

    [Fact]
    public void A_shut_gate_opens_for_coins_and_the_raft_sails_through_to_the_next_level()
    {
        ShutGate(hours: 6);
        Saved.RecordCoinData(100);
        Assert.True(Map.GetNodeForLevel(Behind)!.isLocked);
        Assert.Equal(3, Map.GetCrewGateForLevel(Behind)!.GetEmptyFriendSlotCount());

        Map.GetCrewGateForLevel(Behind)!.ProcessClick();
        Assert.NotEmpty(Dialog!.timeRemainingLabel!.Text);
        Dialog.OnClickUnlockButton();
        _game.Run(0.5f);
        // The gate costs 15 coins: 100 - 15 = 85.
        Assert.Equal(85, Saved.GetCoinBalance());
        Assert.True(Saved.IsCrewGateCompleted());

        _game.Host.Scenes.FindComponent<CrewGateConfirmationDialog>()!.OnClickButton();
        // Gives the raft time to sail through; it enters the level without a further click.
        _game.Run(6f);
        Assert.Equal(Behind, _game.Host.Scenes.CurrentName);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Three_friends_open_the_gate()
    {
        ShutGate(hours: 6);
        foreach (string friend in (string[])["greta", "theo"]) Saved.AddCrewGateFacebookID(friend);
        Map.UpdateCurrentCrewGate();
        // Two friends fill two of the three slots, and that does not yet open the gate.
        Assert.Equal(1, Map.GetCrewGateForLevel(Behind)!.GetEmptyFriendSlotCount());
        Assert.False(Gates.OpenForCrew());

        Saved.AddCrewGateFacebookID("juno");
        // With the third friend the click opens the gate directly, so the dialog with the ways to
        // pay must not appear.
        Map.GetCrewGateForLevel(Behind)!.ProcessClick();
        Assert.Null(Dialog);
        Assert.True(Saved.IsCrewGateCompleted());
        Assert.Equal("Your friends pushed. It’s open!", _game.Host.Scenes.FindComponent<CrewGateConfirmationDialog>()!.descriptionLabel.Text);
    }

    [Fact]
    public void Bought_with_a_Master_heart_the_gate_names_the_Master_behind_it()
    {
        ShutGate(hours: 6);
        // Unlimited lives stand for the Master heart: with them active, and neither friends nor
        // time as the reason, completing the gate leads to the Master's dialog.
        Saved.SetUnlimitedLivesActive(true);
        Gates.CompleteCrewGate(friendsHelped: false, timerElapsed: false);
        var dialog = _game.Host.Scenes.FindComponent<MasterHeartInfoDialog>()!;
        Assert.Contains("Ruckel", dialog.bodyText.Text);
        _game.Press(dialog.OnButtonClick);
        _game.Run(6f);
        Assert.Equal(Behind, _game.Host.Scenes.CurrentName);
    }

    [Theory]
    [InlineData("0", true, false)]
    [InlineData("1", true, true)]
    [InlineData("2", false, false)]
    [InlineData("7", true, true)]
    public void A_test_can_hide_the_gates_clock_or_take_it_away(string variable, bool hasTimer, bool isShown)
    {
        OpenMap();
        // "0" keeps the clock running but hides it, and "2" takes it away, so it cannot be shown
        // either. The unlisted "7" behaves like "1".
        Gates.ApplyABTestVariables(new() { ["crew_gate_timer_visibility"] = variable });
        Assert.Equal((hasTimer, isShown), (Gates.ShouldUseCrewGateTimers(), Gates.ShouldShowTimerForCrewGate(Behind)));
    }

    [Fact]
    public void A_pass_from_an_earlier_purchase_opens_the_gate_for_nothing()
    {
        ShutGate(hours: 6);
        Saved.ModifyInventoryItemCount(BoostManager.BoostInventoryCategory, nameof(Boost.BoostType.CrewGateDeferred), 1);
        Map.GetCrewGateForLevel(Behind)!.ProcessClick();
        _game.Run(0.1f);
        Dialog!.OnClickUnlockButton();
        // The pass is used up, from 1 to 0, and the balance is the 10 coins that were there
        // before.
        Assert.Equal((true, 0, 10), (Saved.IsCrewGateCompleted(), BoostManager.GetBoostInventoryCount(Boost.BoostType.CrewGateDeferred), Saved.GetCoinBalance()));
    }

    [Fact]
    public void Time_opens_the_gate_but_not_while_the_player_is_paying()
    {
        ShutGate(hours: 6);
        // Without coins the unlock button goes to the store, whose answer comes only when the
        // clock runs. That delay is the time in which the player is paying.
        SharedManagers.transactionDecider.SetCoinPreference(false);
        ServiceSettings.Set("answers.store", "cancel");
        // One minute is left when the button is pressed, and the two minutes added below carry the
        // gate past its time during the payment.
        _game.Now = _game.Now.AddHours(6).AddMinutes(-1);
        Map.GetCrewGateForLevel(Behind)!.ProcessClick();
        GUICrewGateDialog dialog = Dialog!;
        dialog.OnClickUnlockButton();
        _game.Now = _game.Now.AddMinutes(2);
        // Closing would let the elapsed time open the gate, but while the store has not answered
        // the dialog stays and nothing is completed.
        dialog.OnClickCloseButton();
        Assert.False(Saved.IsCrewGateCompleted());
        Assert.NotNull(Dialog);

        // The store has answered that nothing was paid: now the passing of time may open the gate.
        _game.Run(2f);
        Assert.True(Saved.IsCrewGateCompleted());
        Assert.Single(_game.Host.Scenes.FindComponents<CrewGateConfirmationDialog>());
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Who_has_won_everything_reads_so_once_and_sails_on_when_new_levels_come()
    {
        // Ends the list right before the gate, so that no level is left. The restart makes the
        // game read the new list.
        WriteList(15);
        _game.Start();
        TestGame.WinLevels(16, opensNext: false);
        OpenMap();
        // The alert must come exactly once: it is confirmed here, and a second visit to the map
        // shows none.
        Assert.Single(_game.Host.Scenes.FindComponents<GenericAlertDialog>()).OnButtonPress();
        _game.Run(1f);
        OpenMap();
        Assert.Empty(_game.Host.Scenes.FindComponents<GenericAlertDialog>());
        _game.Run(2f);

        WriteList(16);
        _game.Start();
        OpenMap();
        // The longer list must clear the saved mark of having finished everything and unlock the
        // new level, without another win.
        Assert.Equal((false, false), (Map.GetNodeForLevel(Behind)!.isLocked, Saved.HasCompletedAllAvailableContent()));
        Assert.Equal(Behind, Map.GetLastUnlockedNode()!.levelSceneName);
    }

    private void ShutGate(int hours)
    {
        TestGame.WinLevels(16, opensNext: false);
        Saved.UnlockLevel(Behind);
        OpenMap();
        // The order matters: the map completes an active gate while it opens, so activating it
        // earlier would leave it open. The next call makes the gate take over the saved change.
        Saved.ActivateCrewGate(Behind, hours);
        Gates.UpdateCrewGateState();
    }

    private void OpenMap()
    {
        _game.Load("metamap");
        // Lets the map finish what it does on arrival, such as opening gates and showing alerts,
        // before a test looks at it.
        _game.Run(4f);
    }

    /// <summary>
    /// Writes level001 up to the given number, padded to three digits. This changes only the file,
    /// so a game that has already read its list needs a Start to see it.
    /// </summary>
    private void WriteList(int last) =>
        _game.Write("levels.json", $$"""{ "levels": [ {{string.Join(",", Enumerable.Range(1, last).Select(level => $$"""{ "sceneName": "level{{level:D3}}" }"""))}} ] }""");
}
