/*
 * Tests which words are seen over the board, and when, if several things happen at nearly the same
 * time. A scenario is a line of text with times and events: Happen turns each event into a call to
 * the manager concerned, frames run one by one, and Words collects what is visible after each. The
 * words are noted with the time of their first appearance and compared with the expected line.
 */
using System.Globalization;
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Presentation;

/// <summary>What is seen of things that happen at once.</summary>
public sealed class WordsOverTheBoardTests : IDisposable
{
    private TestLevel _level = CreateLevel(isDuel: false);

    /// <summary>
    /// With two dollar signs single braces belong to the JSON and double ones hold an expression.
    /// The flag is spelled out because a bool would be written as "True", which JSON doesn't know.
    /// </summary>
    private static TestLevel CreateLevel(bool isDuel) => new($$"""
        { "name": "Test", "balls": 10, "orange": 3, "layout": [ { "id": "ring", "circle": { "radius": 2, "count": 12 } } ],
          "settings": { "BossBattleManager": { "isBossBattleActive": {{(isDuel ? "true" : "false")}}, "probabilityPlayerGoesFirst": 1 } } }
        """);

    private static BoardManager Board => Managers.boardManager;

    private static Vector3 Middle => Board.gameTextPosition;

    public void Dispose() => _level.Dispose();

    /// <summary>Both are lists of times and what happens, or is seen, then.</summary>
    [Theory]
    [InlineData("0 praise", "0 Nice shot!")]
    [InlineData("0 egg, 0.1 treasure, 0.2 end, 0.2 praise", "0 Egg Basket!, 0.8 Safe in the Tub!, 1.6 Nice shot!")]
    // The next turn waits for what is said about the last one.
    [InlineData("0 egg, 0 end, 0 praise, 0.5 ready, 0.5 your turn", "0 Egg Basket!, 0.8 Nice shot!, 1.6 your turn")]
    // Where touched pegs stay on the board, the next ball lies ready before some words are due.
    [InlineData("0 soon, 0 end, 0.1 ready, 0.1 your turn", "0.5 soon, 1.3 your turn")]
    [InlineData("0 ready, 0 last ball, 0 your turn", "0 last ball, 1 your turn")]
    [InlineData("0 end, 0 praise, 0 stuck ball, 0.5 ready, 0.5 last ball", "0 Nice shot!, 0.8 Ball back!, 2.8 last ball")]
    // Balls that were stuck together come back together.
    [InlineData("0 end, 0 stuck ball, 0.2 stuck ball, 0.5 ready, 0.5 last ball", "0 Ball back!, 2 last ball")]
    [InlineData("0 ready, 0 last ball, 0 your turn, 0.5 shot", "0 last ball")]
    // What is on its way has its turn before what would be ready sooner.
    [InlineData("0 soon, 0 praise", "0.5 soon, 1.3 Nice shot!")]
    // The last treasure may be caught when the ball is gone. Its finale is no new shot.
    [InlineData("0 end, 0 treasure, 0 last ball, 0 finale", "0 Safe in the Tub!")]
    public void One_thing_is_said_at_a_time_and_no_news_too_late(string happens, string expected)
    {
        // A shot is under way at first, so that "end" and "ready" are real changes of state.
        Board.SetState(BoardManager.State.ShotInProgress);
        // Splits only at the first space, so "0.5 your turn" gives the time "0.5" and the event
        // "your turn". The events must be listed in order of time, as only the front of the queue
        // is looked at.
        Queue<string[]> events = new(happens.Split(", ").Select(static step => step.Split(' ', 2)));
        List<string> seen = [], words = [];
        // 180 frames are 3 s, enough for the latest words expected, at 2.8 s.
        for (int frame = 0; frame < 180; frame++)
        {
            while (events.TryPeek(out string[]? next) && frame >= 60 * float.Parse(next[0], CultureInfo.InvariantCulture)) Happen(events.Dequeue()[1]);
            _level.Game.Run(1f / 60f);
            foreach ((string word, _) in Words())
            {
                // Words stay for many frames but are noted only in the first. If the same words
                // came again later, they wouldn't be noted a second time.
                if (words.Contains(word)) continue;
                words.Add(word);
                // The division by 6 is one of whole numbers and cuts the time down to tenths of a
                // second: after 48 to 53 frames it is 0.8. This allows for a few frames of delay.
                // One is added because the frame has already run.
                seen.Add(string.Create(CultureInfo.InvariantCulture, $"{(frame + 1) / 6 / 10f} {word}"));
            }
        }
        Assert.Equal(expected, string.Join(", ", seen));
    }

    [Fact]
    public void Words_about_a_ball_that_got_stuck_at_a_wall_stay_on_the_screen()
    {
        // Close to the wall, where words centred on the ball would stick out of the screen.
        Managers.objectRegistry.ballReturnedPrompt.Activate(new Vector3(5.6f, 0f, 0f));
        _level.Game.Run(0.5f);
        Bounds words = Managers.objectRegistry.screen.GetAllBelow<TextRenderer>().Single(static text => text.Text == "Ball back!").WorldBounds!.Value;
        Bounds view = _level.Game.Host.Service<Painter>().MainCamera!.VisibleBounds;
        Assert.True(view.Contains(words.Min) && view.Contains(words.Max));
    }

    /// <summary>
    /// Carries out one event of a scenario. Names without a case of their own, such as "last ball"
    /// and "your turn", are announced as they stand.
    /// </summary>
    private static void Happen(string what)
    {
        switch (what)
        {
            case "egg": Managers.styleShotsManager.OnEggOrGemInBucket(StyleShotsManager.StyleShot.EggBasket, 5000); break;
            case "treasure": Managers.styleShotsManager.OnEggOrGemInBucket(StyleShotsManager.StyleShot.DropIntoBucket, 5000); break;
            // A score right at the first threshold earns the lowest praise, which the scenarios
            // expect as "Nice shot!".
            case "praise": Managers.scoreFeedbackManager.ShowFeedbackForScore(Managers.scoreFeedbackManager.feedbackThresholds[0]); break;
            case "end": Board.SetState(BoardManager.State.ShotComplete); break;
            case "ready": Board.SetState(BoardManager.State.ReadyToShoot); break;
            case "shot": Board.SetState(BoardManager.State.ShotInProgress); break;
            // Comes while "last ball" is still waiting, which must then not be said any more.
            case "finale": Managers.feverManager.SetFeverMode(FeverManager.Mode.Extreme, null); break;
            // These words hold the next ones back for 2 s, from 0.8 to 2.8 in one scenario. A
            // second ball 0.2 s later doesn't make that longer.
            case "stuck ball": Managers.objectRegistry.ballReturnedPrompt.Activate(Middle); break;
            // Due after 0.5 s and then alone for 0.8 s, so whatever waits behind it comes at 1.3
            // s.
            case "soon": Managers.gameTextManager.Say(0.8f, () => Managers.gameTextManager.ActivateGameText(what, Middle, 1f, ObjectPoolManager.PoolType.GameText_YourTurn).Node, delay: 0.5f); break;
            // An announcement has to wait its turn and is dropped if a new shot begins before
            // that: "your turn" is never seen when the shot comes at 0.5 s.
            default: Managers.gameTextManager.Announce(what, Middle, 1f, ObjectPoolManager.PoolType.GameText_YourTurn); break;
        }
    }

    /// <summary>
    /// Gathers what can be read at this moment from the three places where words appear: pooled
    /// game texts, the names on style shot splashes, and the praise and returned ball texts on the
    /// screen. Game texts that begin with a digit are scores, not words, and are left out.
    /// </summary>
    private IEnumerable<(string Text, Bounds Area)> Words()
    {
        foreach (GameTextController text in _level.Game.Host.Scenes.FindComponents<GameTextController>())
            if (text.Node.ActiveInTree && text.Node.Require<TextRenderer>() is { } letters && !char.IsDigit(letters.Text[0])) yield return Shown(letters);
        foreach (StyleShotSplash splash in Managers.styleShotsManager.activeSplashes) yield return Shown(splash.nameText);
        // These texts have no controller to be found by, so they are picked by the names of their
        // nodes.
        foreach (TextRenderer praise in Managers.objectRegistry.screen.GetAllBelow<TextRenderer>().Where(static text => text.Node.Name is "Words" or "Ball Returned")) yield return Shown(praise);

        static (string, Bounds) Shown(TextRenderer letters) => (letters.Text, letters.DrawnBounds.Transformed(letters.Node.ToWorld));
    }
}
