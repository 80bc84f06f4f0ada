/*
 * Runs the map scene in a TestGame and checks how it opens, scrolls, moves the raft, starts levels
 * and shares input with dialogs. Progress is saved first, mostly through TestGame.WinLevels, and
 * OpenMap then loads the scene and waits until the loading screen is gone. Map and NodeOf reach
 * the current map through a static instance, so they work only after a map has been loaded. Tap
 * and Drag send touches at world positions, and _game.Run lets the map react. xUnit builds the
 * class anew for each case, so each begins with its own TestGame.
 */
using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Widgets;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Map;
using Zonkle.Screens.Practice;
using Zonkle.Screens.Settings;
using Zonkle.Services.ZibSdk;

namespace Zonkle.Game.Tests.Map;

public sealed class MetaMapTests : IDisposable
{
    private readonly TestGame _game = new();

    /// <summary>
    /// Looked up at each use, so it follows the map that is loaded now and not one from before a
    /// scene change.
    /// </summary>
    private static MetaMapManager Map => MetaMapManager.instance!;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private string Scene => _game.Host.Scenes.CurrentName;

    private float MapY => Map.backgroundController.mapRoot.LocalPosition.Y;

    private MetaMapIndicator Raft => _game.Host.Scenes.FindComponent<MetaMapIndicator>()!;

    /// <summary>
    /// Only a spinner that is active in the tree counts, so one that merely exists in the scene
    /// does not cover the map.
    /// </summary>
    private bool IsCovered => _game.Host.Scenes.FindComponents<LoadingSpinner>().Any(screen => screen.Node.ActiveInTree);

    private bool IsBlocked => Map.uiController.inputBlocker.ActiveInTree;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_new_player_begins_in_the_first_level_once_in_a_run_of_the_program()
    {
        _game.Load("metamap");
        _game.Run(10f);
        Assert.Equal("level000", Scene);

        // The second visit in the same run has to stay on the map, although level000 has still not
        // been won.
        MetaMapManager.LoadMetaMap(null, null, false);
        _game.Run(5f);
        Assert.Equal("metamap", Scene);
        Assert.False(IsCovered);

        // Starting the game again counts as a new run, so the first level opens by itself once
        // more.
        _game.Start();
        _game.Load("metamap");
        _game.Run(4f);
        Assert.Equal("level000", Scene);
        Assert.Empty(_game.Problems);
    }

    [Theory]
    [InlineData(1, "Lit")]
    [InlineData(2, "Dark")]
    [InlineData(3, "Lit Again")]
    public void The_lighthouse_is_dark_from_the_first_duel_until_the_last_one_is_won(int levelsWon, string picture)
    {
        // The three levels of the story are recorded one after another: with level014 alone the
        // picture is Lit, level015 turns it Dark, and level030c makes it Lit Again.
        TestGame.WinLevels(6);
        // The story's defeat may leave a single point.
        foreach (string level in ((string[])["level014", "level015", "level030c"]).Take(levelsWon)) Saved.RecordLevelData(level, 1, 1);
        OpenMap();
        Node lighthouse = _game.Host.Scenes.Root.FindBelow("Lighthouse")!;
        // Comparing the whole list also proves that no second picture is active beside the
        // expected one.
        Assert.Equal([picture], lighthouse.Children.Where(static one => one.ActiveSelf).Select(static one => one.Name));
    }

    [Fact]
    public void A_returning_player_finds_the_next_level_in_the_middle_and_starts_it_by_a_click()
    {
        TestGame.WinLevels(6);
        OpenMap();

        Node next = NodeOf(6);
        // The map opens scrolled so that the next level lies at height zero; the range allows for
        // rounding.
        Assert.InRange(next.Position.Y, -0.01f, 0.01f);
        Assert.False(Map.GetNodeForLevel("level007")!.unlockedSprite.ActiveInTree);
        Assert.Equal("level006", Map.GetLastUnlockedNode()!.levelSceneName);

        // level007 is still locked, so a tap on it must leave the map open.
        Tap(NodeOf(7));
        _game.Run(2f);
        Assert.Equal("metamap", Scene);

        Tap(next);
        _game.Run(2f);
        Assert.Equal("level006", Scene);
        Assert.Empty(_game.Problems);
    }

    [Theory]
    [InlineData("level030a", "level030b")]
    [InlineData("level015", "level015")]
    public void A_series_that_was_left_half_way_goes_on_where_it_stood_and_moves_no_other(string place, string scene)
    {
        TestGame.WinLevels(15);
        // The story's defeat may leave a single point.
        Saved.RecordLevelData("level015", 1, 1);
        Saved.UnlockLevel("level030a");
        // The index now points to the second board, so the place level030a must open level030b.
        // level015 must not be moved on by it and opens as itself.
        Saved.IncrementBossBattleCurrentSeriesIndex();
        OpenMap();
        // The click goes to the node directly, so the place need not be in view.
        Map.GetNodeForLevel(place)!.ProcessClick();
        _game.Run(2f);
        Assert.Equal(scene, Scene);
    }

    [Fact]
    public void What_stands_out_of_a_button_on_the_map_belongs_to_the_button()
    {
        OpenMapOf(6);
        Node lives = _game.Host.Scenes.FindComponent<MetaMapLifeUI>()!.Node, coins = _game.Host.Scenes.FindComponent<MetaMapCoinUI>()!.Node;
        var router = _game.Host.Service<TouchRouter>();
        // The points lie 150 units left of each widget's origin, in its own coordinates. The
        // router has to answer with the node of the button itself, because that is the one that
        // handles the press.
        Assert.Same(lives, router.FindTarget(lives.ToWorldPoint(new Vector3(-150f, 30f, 0f))));
        Assert.Same(coins, router.FindTarget(coins.ToWorldPoint(new Vector3(-150f, -25f, 0f))));
        _game.Press(lives);
        _game.Run(0.5f);
        Assert.NotNull(_game.Host.Scenes.FindComponent<GUILifeBankDialog>());
    }

    [Fact]
    public void Who_starts_over_finds_neither_the_event_nor_the_challenges_of_the_player_before()
    {
        OpenMapOf(20);
        _game.Run(1f);
        Assert.Equal((true, "level020"), (SharedManagers.eventManager.IsEventAvailable(), SharedManagers.challengeManager.currentLevelName));
        // The data is deleted while the game goes on running, so the managers must let go of what
        // they hold in memory. With level 2 next there is no event, and with level 10 next both
        // event and challenge return for the new player.
        Saved.DeleteData(false);
        OpenMapOf(2);
        Assert.False(SharedManagers.eventManager.IsEventAvailable());
        OpenMapOf(10);
        Assert.Equal((true, "level010"), (SharedManagers.eventManager.IsEventAvailable(), SharedManagers.challengeManager.currentLevelName));
    }

    [Theory]
    [InlineData(1990, 2018)]
    [InlineData(2018, 1990)]
    public void The_way_to_friends_comes_and_goes_with_a_corrected_year_of_birth(int told, int corrected)
    {
        // The first year is set before the map opens, so the button's first state comes from
        // loading and its second from the correction.
        PlayerConsent.Current.CorrectYear(told);
        OpenMapOf(6);
        Node way = _game.Host.Scenes.FindComponent<MetaMapHUD>()!.messagesFacebookButton;
        Assert.Equal(told == 1990, way.ActiveSelf);
        PlayerConsent.Current.CorrectYear(corrected);
        ZibRevSDKManager.Instance.ShowYearOfBirthPopup();
        // Nothing is typed into the form; the year was corrected before it opened, and after it
        // closes the button must agree with that year.
        _game.Host.Scenes.FindComponent<YearOfBirthForm>()!.OnClose();
        _game.Run(1f);
        Assert.Equal(corrected == 1990, way.ActiveSelf);
    }

    [Theory]
    [InlineData(true, "level006")]
    [InlineData(false, "metamap")]
    public void After_a_won_level_the_raft_sails_on_and_the_next_level_opens_by_itself(bool hasLives, string scene)
    {
        TestGame.WinLevels(6);
        // The time given lies twenty minutes ahead, far beyond the few seconds that the test runs.
        if (!hasLives) Saved.RecordLifeData(0, _game.Now.AddMinutes(20));
        _game.Load("level005");
        _game.Run(0.2f);
        MetaMapManager.LoadMetaMap("level006", "level005", true);
        while (Scene != "metamap") _game.Run(1f / 60f);

        // The loop above advances by single frames and ends as soon as the map is the current
        // scene, so the times below count from there. At 0.3 seconds the next level is still
        // locked, at 0.6 it has opened.
        _game.Run(0.3f);
        Assert.True(IsBlocked);
        MetaMapNode next = Map.GetNodeForLevel("level006")!;
        Assert.True(next.lockedSprite.ActiveSelf);
        Vector3 start = Raft.Node.LocalPosition;
        _game.Run(0.3f);
        Assert.NotNull(next.Node.Find("Level Opens"));
        Assert.False(next.lockedSprite.ActiveSelf);
        // With the 0.6 seconds already run this ends 0.05 seconds before tweenStartDelay is over,
        // so the raft must not have moved yet.
        _game.Run(Map.tweenStartDelay - 0.65f);
        Assert.Equal(start, Raft.Node.LocalPosition);

        // This ends just short of the end of the voyage: the raft has left its start, but the
        // level has not been opened.
        _game.Run(Map.levelTweenTime);
        Assert.NotEqual(start, Raft.Node.LocalPosition);
        Assert.Equal("metamap", Scene);

        _game.Run(2f);
        Assert.Equal(scene, Scene);
        // With lives the level has replaced the map, so the checks below, which need the map,
        // apply only to the player without lives.
        if (hasLives) return;
        Assert.False(IsBlocked);
        Assert.Single(_game.Host.Scenes.FindComponents<GUILifeBankDialog>());
    }

    [Fact]
    public void The_raft_hides_no_number_and_no_friend_wherever_it_lies()
    {
        OpenMapOf(6);
        MetaMapTrail trail = _game.Host.Scenes.FindComponent<MetaMapTrail>()!;
        MetaMapNode[] levels = [.. trail.levels.GetAllBelow<MetaMapNode>()];
        var raft = new Vector2(1.9f, 2.1f);
        Assert.All(levels, berth =>
        {
            // The raft's middle is the point of the trail at this level, moved by the offset of
            // its berth and by that of the raft's picture.
            Vector3 middle = trail.PointAt(trail.PlaceOf(berth.Node)) + trail.BerthAt(berth.Node) + trail.raftMiddle;
            var hidden = Bounds.Around(new Vector2(middle.X, middle.Y), raft);
            // Each berth is compared with all levels, since a raft could also cover the number or
            // friends of a neighbour.
            Assert.DoesNotContain(levels, level =>
            {
                // Number and friends are brought into the space of the trail's parent, in which
                // the raft's middle is given, so that the points can be compared.
                Vector3 number = trail.Node.Parent!.ToLocalPoint(level.textMesh.Node.Position);
                Vector3 friend = trail.Node.Parent!.ToLocalPoint(level.friends.Node.Position);
                return hidden.Contains(new Vector2(number.X, number.Y)) || hidden.Contains(new Vector2(friend.X, friend.Y));
            });
            Assert.InRange(middle.X, -trail.berthEdge, trail.berthEdge);
        });
    }

    [Fact]
    public void Progress_from_another_computer_takes_the_raft_along_once()
    {
        OpenMapOf(6);
        Vector3 start = Raft.Node.LocalPosition;
        // The new progress is written while the map is open, and the map learns of it only by the
        // call that follows.
        TestGame.WinLevels(9);
        Map.DoPlayerIndicatorUpdate(autoClickIfAllowed: false);
        _game.Run(0.5f);
        Assert.True(IsBlocked);
        _game.Run(4f);
        Assert.False(IsBlocked);
        Assert.NotEqual(start, Raft.Node.LocalPosition);
        Assert.InRange(NodeOf(9).Position.Y, -0.01f, 0.01f);
        Assert.Equal("metamap", Scene);

        // Nothing has changed since the last call, so the raft has no way to go and input must not
        // be blocked again.
        Map.DoPlayerIndicatorUpdate(autoClickIfAllowed: false);
        _game.Run(0.5f);
        Assert.False(IsBlocked);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_drag_scrolls_the_map_wherever_it_begins_and_starts_no_level()
    {
        TestGame.WinLevels(8);
        OpenMap();
        float before = MapY;

        // The drag begins on a level that could be started, so it also proves that a drag is not
        // taken for a click.
        Vector3 from = NodeOf(8).Position;
        // The finger rests for ten frames before it lifts, so the map keeps to the four units of
        // the drag and does not glide on.
        Drag(from, new Vector3(from.X, from.Y - 4f, 0f), frames: 8, rest: 10);
        Assert.Equal(before - 4f, MapY, 0.05f);
        _game.Run(2f);
        Assert.Equal("metamap", Scene);
        Assert.Equal(before - 4f, MapY, 0.05f);
    }

    [Fact]
    public void A_flick_glides_to_rest_and_an_end_holds_the_map_and_hints_at_it()
    {
        OpenMapOf(8);
        float before = MapY;
        Drag(new Vector3(-4f, 2f, 0f), new Vector3(-4f, -1f, 0f), frames: 3, rest: 0);
        _game.Run(1f);
        float after = MapY;
        // The finger moves three units and lifts at once, so one to three units of the way come
        // from the glide.
        Assert.InRange(after, before - 6f, before - 4f);
        _game.Run(0.5f);
        Assert.Equal(after, MapY);

        var hud = _game.Host.Scenes.FindComponent<MetaMapHUD>()!;
        // Five drags of 16 units each carry the map to its lower end, where the rest of the
        // movement is held back.
        for (int i = 0; i < 5; i++) Drag(new Vector3(-4f, -8f, 0f), new Vector3(-4f, 8f, 0f), frames: 20, rest: 10);
        float lowerEnd = MapY;
        Assert.Equal(-10f, Map.backgroundController.Node.Require<BoxCollider>().WorldBounds.Min.Y, 0.01f);
        // The finger stays down 1.5 units beyond the end, because the hint is shown only during
        // the pull and is gone as soon as it lifts.
        Drag(new Vector3(-4f, -8f, 0f), new Vector3(-4f, -6.5f, 0f), frames: 10, rest: 0, lift: false);
        Assert.Equal(lowerEnd, MapY);
        Assert.InRange(hud.overscrollIndicatorBottom.Alpha, 0.4f, 0.6f);
        Assert.Equal(0f, hud.overscrollIndicatorTop.Alpha);
        _game.Touch(new Vector3(-4f, -6.5f, 0f), false);
        Assert.Equal(0f, hud.overscrollIndicatorBottom.Alpha);
    }

    [Fact]
    public void The_wheel_scrolls_until_a_dialog_lies_over_the_map()
    {
        OpenMapOf(8);
        // Puts the pointer over the map without a press, before the wheel is turned.
        _game.Touch(new Vector3(-4f, 0f, 0f), false);
        float before = MapY;
        _game.Host.Service<InputState>().Scroll(1f);
        _game.Run(1f);
        Assert.InRange(MapY, before - 4f, before - 1f);
        // A touchpad sends a notch in small parts.
        before = MapY;
        // Fifty parts of 0.02 make one whole notch, so the map has to move within the same range
        // as above.
        for (int i = 0; i < 50; i++)
        {
            _game.Host.Service<InputState>().Scroll(0.02f);
            _game.Run(1f / 60f);
        }
        Assert.InRange(MapY, before - 4f, before - 1f);
        // Fifty notches in all bring the map to its upper end, so the drag after them pulls beyond
        // it.
        for (int i = 0; i < 10; i++)
        {
            _game.Host.Service<InputState>().Scroll(5f);
            _game.Run(0.5f);
        }
        Drag(new Vector3(-4f, 6f, 0f), new Vector3(-4f, 4f, 0f), frames: 10, rest: 0, lift: false);
        Assert.InRange(_game.Host.Scenes.FindComponent<MetaMapHUD>()!.overscrollIndicatorTop.Alpha, 0.4f, 0.9f);
        _game.Touch(new Vector3(-4f, 4f, 0f), false);

        _game.PressBack();
        Assert.NotNull(_game.Host.Scenes.FindComponent<GUIMetaMapPauseMenuDialog>());
        before = MapY;
        _game.Host.Service<InputState>().Scroll(1f);
        _game.Run(1f);
        Assert.Equal(before, MapY);

        _game.PressBack();
        Assert.Null(_game.Host.Scenes.FindComponent<GUIMetaMapPauseMenuDialog>());
        Assert.False(IsBlocked);
    }

    [Fact]
    public void The_back_key_opens_nothing_over_a_loading_screen()
    {
        TestGame.WinLevels(3);
        _game.Load("metamap");
        // Comes right after the load, while the loading screen still covers the map.
        _game.PressBack();
        Assert.Null(_game.Host.Scenes.FindComponent<GUIMetaMapPauseMenuDialog>());
        _game.Run(5f);

        // Its intro must still be there when the level comes into sight, however high it lies among other panels.
        Node notice = _game.Host.Scenes.Create("Notice");
        notice.Add<Panel>(static panel => panel.Depth = 2000000);
        // Kept alive across the change of scene, so its very high panel is still there when the
        // intro of the level opens.
        _game.Host.Scenes.KeepAlive(notice);
        SharedManagers.levelManager.LoadLevel("level002");
        while (SharedManagers.levelManager.isLoadingScreenUp) _game.PressBack();
        Assert.Equal("level002", Scene);
        Assert.NotNull(_game.Host.Scenes.FindComponent<GUIIntroDialog>());
    }

    [Theory]
    [InlineData(540, 1920)]
    [InlineData(3840, 1080)]
    [InlineData(9000, 1000)]
    public void A_window_of_another_shape_shows_nothing_beside_the_map(int width, int height)
    {
        // The map opens in the usual window and is reshaped afterwards, so it must adapt while it
        // is running.
        OpenMapOf(8);
        var display = (SilentDisplay)_game.Host.Display;
        (display.Width, display.Height) = (width, height);
        _game.Run(0.1f);

        Bounds seen = _game.Host.Service<Painter>().MainCamera!.VisibleBounds;
        Bounds map = Map.backgroundController.Node.Require<BoxCollider>().WorldBounds;
        Assert.True(map.Min.X <= seen.Min.X + 0.01f && map.Max.X >= seen.Max.X - 0.01f, $"{map} leaves {seen} open.");
        // The landscape goes on below the map by one picture, for windows that are higher than it.
        Assert.True(map.Min.Y - 20f <= seen.Min.Y + 0.01f && map.Max.Y >= seen.Max.Y - 0.01f, $"{map} leaves {seen} open.");
        // The next level must remain in view after the change of shape.
        Assert.InRange(NodeOf(8).Position.Y, seen.Min.Y, seen.Max.Y);
    }

    [Fact]
    public void Every_level_has_its_place_on_the_way()
    {
        OpenMapOf(3);
        LevelManager levels = SharedManagers.levelManager;
        List<string> places = [.. _game.Host.Scenes.FindComponents<MetaMapNode>().Select(node => node.levelSceneName)];
        // A series has one place, that of its first board.
        IEnumerable<string> first = levels.levelNames.Select(static level => level.sceneName).DistinctBy(level => levels.CalculateLevelNumber(levels.GetLevelIndex(level)));
        // level000 is put in front by hand, since the map has a place for it although the list of
        // levels does not name it.
        Assert.Equal(["level000", .. first], places);
    }

    [Fact]
    public void The_list_alone_puts_levels_on_the_map_and_ends_it_above_the_last_one()
    {
        using var own = new TestGame(("level001", TestGame.EmptyScene));
        // The real scene is used with a list of its own, so the places found can only come from
        // that list.
        File.Copy(Path.Combine(ContentFolder.Find(), "scenes/metamap.json"), Path.Combine(own.Host.Content.Folder, "scenes/metamap.json"));
        own.Write("levels.json", """
            { "levels": [
                { "sceneName": "level001", "nodeType": "EggHatcher" }, { "sceneName": "level002a", "seriesID": "S" },
                { "sceneName": "level002b", "seriesID": "S", "isBossLevel": true }, { "sceneName": "level003" } ] }
            """);
        own.Load("metamap");
        // The two boards of series S share the place of level002a, and the boss among them makes
        // it a BossBattle. Entries without a nodeType become OrangePeg, and level003 is numbered 3
        // because the series counts once.
        Assert.Equal(
            [("level000", "0", MetaMapNodeType.OrangePeg), ("level001", "1", MetaMapNodeType.EggHatcher), ("level002a", "2", MetaMapNodeType.BossBattle), ("level003", "3", MetaMapNodeType.OrangePeg)],
            own.Host.Scenes.FindComponents<MetaMapNode>().Select(node => (node.levelSceneName, node.text, node.nodeType)));
        // Map and NodeOf now refer to the map that own has loaded, not to _game.
        float top = Map.backgroundController.Node.Require<BoxCollider>().WorldBounds.Max.Y;
        Assert.InRange(top - NodeOf(3).Position.Y, 5f, 10f);
    }

    private void OpenMapOf(int nextLevel)
    {
        TestGame.WinLevels(nextLevel);
        OpenMap();
    }

    /// <summary>
    /// Needs saved progress: a player without any would be taken on to level000 within the five
    /// seconds, and the check of the scene would fail.
    /// </summary>
    private void OpenMap()
    {
        _game.Load("metamap");
        Assert.True(IsCovered);
        _game.Run(5f);
        Assert.Equal("metamap", Scene);
        Assert.False(IsCovered);
    }

    private static string NameOf(int level) => $"level{level:D3}";

    private static Node NodeOf(int level) => Map.GetNodeForLevel(NameOf(level))!.Node;

    private void Tap(Node place)
    {
        _game.Touch(place.Position, true);
        _game.Run(0.1f);
        _game.Touch(place.Position, false);
    }

    /// <summary>
    /// Sends frames + 1 points, both ends included, then waits for rest sixtieths of a second.
    /// frames must be above zero, as 0 / 0 would give no valid position. With lift false the finger
    /// stays down and the caller has to lift it.
    /// </summary>
    private void Drag(Vector3 from, Vector3 to, int frames, int rest, bool lift = true)
    {
        for (int i = 0; i <= frames; i++) _game.Touch(Vector3.Lerp(from, to, (float)i / frames), true);
        _game.Run(rest / 60f);
        if (lift) _game.Touch(to, false);
    }
}
