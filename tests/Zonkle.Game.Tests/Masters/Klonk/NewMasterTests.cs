/*
 * Adds a master from the test folder to the game and follows him to the places where masters
 * appear: the cannon, the choice before a level, pennants, challenges, the prize wheel, art and
 * sound. The constructor starts a game with the extra content and registers the assembly that
 * holds his power class; both must happen before a template is read. Offered and Texts collect
 * what the screens show, and Heard runs his sound bank in an engine of its own. The last test
 * makes sure that two masters cannot share a number.
 */
using System.Text.Json.Nodes;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Content;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Masters;
using Zonkle.Live;
using Zonkle.Live.Social;
using Zonkle.Live.Store;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Shop;

namespace Zonkle.Game.Tests.Masters.Klonk;

/// <summary>
/// Klonk the buoy is no Master of the game: he lives in this folder, with a class, a template, his texts, his art and a
/// board. He shows that nothing else is needed for one more.
/// </summary>
public sealed class NewMasterTests : IDisposable
{
    /// <summary>
    /// The item number that the prize wheel gives out as plays with Klonk.
    /// </summary>
    private const int Credit = 29;

    private readonly TestGame _game = new("Masters/Klonk/content");

    /// <summary>
    /// His template names a class from this assembly, which the game can create only once it is
    /// registered. The field above is set first, so the game exists by now.
    /// </summary>
    public NewMasterTests() => _game.Host.Content.RegisterComponents(typeof(DinnerBell).Assembly);

    /// <summary>
    /// Single throws when there is none or more than one, so each use also checks that he is known
    /// exactly once.
    /// </summary>
    private static MasterPower Klonk => KnownMasters.All.Single(static master => master is DinnerBell);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void He_sits_on_the_cannon_of_his_board_and_his_power_works_and_sounds()
    {
        // Takes down the names of sound events, starting before the board is loaded so that early
        // ones are not missed.
        var posted = new List<string>();
        ((SilentSound)_game.Host.Sound).Posted += posted.Add;
        _game.Load("klonk-reef");
        _game.RunUntilReady();
        Assert.IsType<DinnerBell>(Managers.masterPowersManager.currentMasterPower);
        Assert.Equal("characters/klonk", Managers.objectRegistry.primaryShooter.Get<ShooterCharacter>()!.GetCharacterAnimation()!.Node.Template?.Name);

        Peg green = Managers.objectRegistry.levelObjects.Find("clapper/0")!.Require<Peg>(), neighbour = Managers.objectRegistry.levelObjects.Find("clapper/1")!.Require<Peg>();
        Assert.True(Managers.objectRegistry.primaryShooter.Shoot(true, true));
        // Only the first peg is hit; the second can light up only through the power's radius.
        green.OnCollision(Managers.boardManager.GetBallList()[0].GetPhysShape());
        Assert.True(neighbour.IsTouched());
        Assert.Contains("Play_Klonk_Bell", posted);
        // The game's sound is silent and shows just that the event was posted. This shows that his
        // own bank has something to play for it.
        Assert.Equal(["Play_Klonk: klonk", "Play_Klonk_Bell: klonk"], Heard("Play_Klonk", "Play_Klonk_Bell"));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void He_can_be_chosen_for_other_boards()
    {
        TestGame.WinLevels(3);
        Assert.Contains("Klonk: Dinner Bell", Offered("level002"));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Before_he_is_met_he_comes_only_for_plays_that_were_won()
    {
        TestGame.WinLevels(1);
        // Three looks at the choice show the same master each time, so there is nobody else to
        // turn to.
        Assert.Equal(["Orvik: Spyglass"], Offered("level000").Distinct());
        // One play in hand is enough to have him offered, marked as lasting for a play.
        Managers.masterPowersManager.ModifyCreditCount(Klonk, 1);
        Assert.Contains("Klonk: Dinner Bell, for a play", Offered("level000"));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void He_has_a_pennant_a_challenge_and_a_place_on_the_prize_wheel()
    {
        _game.UseTunables(static data =>
        {
            // Every slice gets the same prize, so the result does not depend on where the wheel
            // stops.
            foreach (JsonNode? slice in data["lootWheelWeights"]!["data"]!["PreGame"]!.AsArray()) (slice!["item_name"], slice["quantity"]) = ($"{Credit}", 2);
        });
        TestGame.WinLevels(3);
        _game.Load("metamap");
        _game.Run(0.5f);
        PersistedDataManager.instance.RecordLevelData("klonk-reef", 50000, 3);
        List<AchievementMapping> pennants = SharedManagers.achievementsManager.chapterAchievements.Single(static chapter => chapter.Levels.Contains("klonk-reef")).Achievements;
        // A copy of the first pennant with another type and a count of 2. It is added before the
        // pennants are created, so that they show its text as well.
        pennants.Add(pennants[0] with { Type = AchievementsManager.AchievementType.ChapterStarCount, Count = 2 });
        _game.Host.Content.GetTemplate("global/pennants").Instantiate();
        _game.Run(0.1f);
        Assert.Contains("Klonk’s Star", Texts());
        Assert.Contains("Earn every star with Klonk", Texts());
        Assert.Contains("Earn 2 stars with Klonk", Texts());

        Assert.Contains(SharedManagers.challengeManager.masterLevelMapping, static mapping => mapping.masterChoices.Contains(Klonk.masterPowerID));

        AdsSpinnerDialog wheel = _game.Host.Content.GetTemplate("dialogs/prize-wheel").Instantiate<AdsSpinnerDialog>();
        // The prize is granted when the dialog closes, so this has to be in place before the
        // button is released below.
        wheel.OnClose += AdsMissionControl.GrantToInventory;
        _game.Run(0.1f);
        Assert.Equal("medal-klonk", wheel.sliceIcons[0].Sprite);
        wheel.Spin(0);
        _game.Run(6f);
        Assert.Contains("Klonk", wheel.resultLabel.Text);
        wheel.OnSpinButtonRelease();
        // The quantity of 2 that was written into the slices above.
        Assert.Equal(2, MasterPowersManager.GetCreditCount(Klonk));
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void Everything_that_shows_him_is_drawn()
    {
        string art = Path.Combine(_game.Host.Content.Folder, "art"), drawing = File.ReadAllText(Path.Combine(art, "klonk.svg"));
        JsonObject sprites = JsonNode.Parse(File.ReadAllText(Path.Combine(art, "klonk.sprites.json")))!["sheets"]![0]!["sprites"]!.AsObject();
        _game.Load("klonk-reef");
        string[] shown = [Klonk.medalSprite, Klonk.winPortraitSprite, Klonk.lossPortraitSprite, Klonk.powerPreviewSprite, Klonk.challengeSprite, "pennant-star-klonk", "pennant-star-klonk-grey"];
        // Each name has to be in the sprite sheet and also be an id in the drawing; the name is
        // the message if either is missing.
        Assert.All(shown, name => Assert.True(sprites.ContainsKey(name) && drawing.Contains($"id=\"{name}\""), name));
    }

    [Fact]
    public void Nobody_else_may_have_his_number()
    {
        // A valid master but for its number, 18, which Klonk's template already has. The error has
        // to name both templates.
        _game.Write("templates/masters/twin.json", """{ "name": "Twin", "components": { "EmptyMaster": { "masterPowerID": 18 } } }""");
        Assert.Equal("masters/twin: masterPowerID: 'masters/klonk' has 18 already.", Assert.Throws<ContentException>(static () => KnownMasters.All).Message);
    }

    private List<string> Offered(string level)
    {
        _game.Load(level, withIntro: true);
        _game.Run(0.2f);
        GUIIntroDialog intro = _game.Host.Scenes.FindComponent<GUIIntroDialog>()!;
        var offered = new List<string>();
        // Reads the master shown and then turns to the next, three times; with fewer than three on
        // offer, names repeat.
        for (int i = 0; i < 3; i++, intro.OnNextMasterButtonClick())
            offered.Add($"{intro.masterNameText.Text}: {intro.masterPowerText.Text}{(intro.masterDescription.Node.ActiveSelf ? ", for a play" : "")}");
        return offered;
    }

    private IEnumerable<string> Texts() => _game.Host.Scenes.FindComponents<Label>().Select(static label => label.Text);

    /// <summary>What his own table of sounds makes of some events.</summary>
    private List<string> Heard(params string[] events)
    {
        var heard = new List<string>();
        var sound = new SoundEngine(Path.Combine(_game.Host.Content.Folder, "sound")) { Journal = heard.Add };
        sound.LoadBank("klonk");
        sound.FinishLoading();
        foreach (string name in events) sound.Post(name);
        // Reading samples drives the engine without a sound device. The buffer is dropped, as only
        // the journal counts.
        sound.Read(new float[1024]);
        return heard;
    }
}
