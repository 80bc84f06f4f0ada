/*
 * Loads the map scene in a TestGame and checks which friend pictures stand at which level, how
 * they fan out, and how logout and login change them. Each test begins with OpenMap, which writes
 * the friends into the service folder before the game starts, unlocks the first levels and loads
 * the map. StackAt, PicturesOf and WidthOf then read the stacks from the scene. Time is moved on
 * with _game.Run, so the length of each wait decides which phase of a movement is measured.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Json;
using Zonkle.Live.Social;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.Map;

namespace Zonkle.Game.Tests.Map;

/// <summary>Friends stand on the map where their journey has brought them.</summary>
public sealed class MapFriendsTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Friends_at_one_level_stand_in_a_stack_that_fans_out_for_a_moment()
    {
        // Pictures are given out by position in this list, so the six friends at level 3 get fox,
        // rabbit, bear, parrot, owl and panda, sofia gets the cat and theo the frog.
        OpenMap(("finn", 3), ("greta", 3), ("hector", 3), ("juno", 3), ("matilda", 3), ("pepper", 3), ("sofia", 99), ("theo", 0));
        MetaMapFriendStack stack = StackAt(3);
        Assert.Equal(["friend-fox", "friend-rabbit", "friend-bear", "friend-parrot", "friend-more"], PicturesOf(stack));
        // Four of the six friends are shown, and the fifth indicator counts the rest: 6 - 4 = 2.
        Assert.Equal("+2", stack.Node.GetAllBelow<MetaMapFriendIndicator>().Last().text.Text);
        // Level 99 lies beyond the list, so sofia must stand at the last level instead of
        // vanishing.
        Assert.Equal(["friend-cat"], PicturesOf(MetaMapManager.instance!.GetNodeForLevel(LastLevel())!.friends));

        float folded = WidthOf(stack);
        Tap(stack);
        _game.Run(0.5f);
        // Five indicators have four gaps between them, so the outermost lies four steps from the
        // origin of the stack.
        Assert.Equal(4 * stack.expandedStep, WidthOf(stack), 0.01f);
        _game.Run(stack.timeToCollapseFriendIndicators + 0.5f);
        Assert.Equal(folded, WidthOf(stack), 0.01f);
        Assert.Equal("metamap", _game.Host.Scenes.CurrentName);
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void The_players_own_picture_rides_on_the_raft_while_he_is_connected_and_fans_out_the_friends_beside_him()
    {
        OpenMap(("finn", 3), ("greta", 3));
        MetaMapIndicator raft = _game.Host.Scenes.FindComponent<MetaMapIndicator>()!;
        SpriteRenderer picture = raft.profilePicPlaceholder;
        Assert.Equal(("friend-you", true), (picture.Sprite, picture.Node.ActiveInTree));
        _game.Press(raft.buoy);
        _game.Run(0.5f);
        // Two friends leave one gap, so the fanned stack is a single step wide.
        Assert.Equal(StackAt(3).expandedStep, WidthOf(StackAt(3)), 0.01f);
        FacebookManager.GetInstance().FBLogout();
        _game.Run(0.1f);
        Assert.False(picture.Node.ActiveInTree);
    }

    [Fact]
    public void A_logout_takes_all_friends_off_the_map_and_a_login_brings_them_back()
    {
        OpenMap(("finn", 3), ("greta", 3), ("hector", 2));
        // Also while they fan out.
        Tap(StackAt(3));
        FacebookManager.GetInstance().FBLogout();
        _game.Run(3f);
        Assert.Empty(_game.Host.Scenes.FindComponents<MetaMapFriendIndicator>());

        ServiceSettings.Set("answers.friends", "login");
        FacebookManager.GetInstance().FBLogin("MAP");
        _game.Run(0.5f);
        // The friend at level 2 belongs to another stack, so two pictures are expected here, in
        // the order of the list.
        Assert.Equal(["friend-fox", "friend-rabbit"], PicturesOf(StackAt(3)));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_long_list_is_told_in_parts_and_not_asked_for_again_within_the_hour()
    {
        OpenMap([.. Enumerable.Range(1, 12).Select(static i => ($"friend{i}", 1))]);
        List<int> told = [];
        PersistedFriendDataManager progress = PersistedFriendDataManager.instance;
        progress.OnFriendPublicDataAvailable += friends => told.Add(friends.Count);
        progress.GetFriendPublicData();
        // The answer comes within the call, with no time run in between, and holds the whole list
        // at once.
        Assert.Equal([12], told);
        FacebookManager.GetInstance().FBLogout();
        ServiceSettings.Set("answers.friends", "login");
        FacebookManager.GetInstance().FBLogin("MAP");
        _game.Run(0.5f);
        // After the new login the list arrives in two parts. The counts are running totals, so the
        // second part reports 12 and not 2.
        Assert.Equal([12, 10, 12], told);
    }

    private static string LastLevel() => SharedManagers.levelManager.levelNames[^1].sceneName;

    private static MetaMapFriendStack StackAt(int level) => MetaMapManager.instance!.GetNodeForLevel($"level{level:D3}")!.friends;

    /// <summary>
    /// Measures the last indicator in tree order; the absolute value makes the side to which the
    /// stack fans out irrelevant.
    /// </summary>
    private static float WidthOf(MetaMapFriendStack stack) =>
        MathF.Abs(stack.Node.GetAllBelow<MetaMapFriendIndicator>().Last().Node.LocalPosition.X);

    private static IEnumerable<string> PicturesOf(MetaMapFriendStack stack) =>
        stack.Node.GetAllBelow<MetaMapFriendIndicator>().Select(static friend => friend.picPlaceholder.Sprite);

    /// <summary>
    /// The position is taken once, so press and release hit the same point even if the stack moves
    /// meanwhile.
    /// </summary>
    private void Tap(MetaMapFriendStack stack)
    {
        Vector3 place = stack.Node.Position;
        _game.Touch(place, true);
        _game.Run(0.1f);
        _game.Touch(place, false);
    }

    /// <summary>The map of a player who has won three levels, and is logged in.</summary>
    private void OpenMap(params (string Id, int Level)[] friends)
    {
        // The pictures repeat after eight friends, so a ninth would be a fox again.
        string[] pictures = ["fox", "rabbit", "bear", "parrot", "owl", "panda", "cat", "frog"];
        string folder = Directory.CreateDirectory(Path.Combine(_game.DataFolder, "services")).FullName;
        File.WriteAllText(Path.Combine(folder, "friends.json"), JsonText.Write(new JsonMap
        {
            ["friends"] = friends.Select(object? (friend, i) => new JsonMap { ["id"] = friend.Id, ["name"] = friend.Id, ["picture"] = "friend-" + pictures[i % pictures.Length], ["level"] = (long)friend.Level }).ToList(),
            ["profile"] = new JsonMap { ["id"] = "player", ["name"] = "You", ["picture"] = "friend-you" },
            ["login"] = "full",
        }));
        // The friends file has to be in place before the game starts.
        _game.Start();
        foreach (string level in (ReadOnlySpan<string>)["level000", "level001", "level002", "level003"]) PersistedDataManager.instance.UnlockLevel(level);
        _game.Load("metamap");
        _game.Run(5f);
    }
}
