using System.Numerics;
using Zonkle.Engine.Json;
using Zonkle.Engine.Scenes;
using Zonkle.Game;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Live;
using Zonkle.Live.Challenges;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Dialogs;
using Zonkle.Services;

namespace Zonkle.TirelessPlayer;

/// <summary>
/// A player who wanders about the map, its dialogs and shops, and sometimes plays a board. Purchases, films and friends
/// answer him as chance will have it, the clock leaps, and the game is closed or killed in between. A <see cref="Ledger"/>
/// keeps account.
/// </summary>
public sealed class Walk
{
    private const int Steps = 100;

    /// <summary>With at most this many presses the player must reach a board from wherever he is.</summary>
    private const int PressesToBoard = 60;

    /// <summary>What the log says of services that were told to fail.</summary>
    private static readonly string[] ToldToFail = ["told to fail", "There is no film", "offline", "No Interenet"];

    /// <summary>The names of buttons that lead to a level, or through a dialog rather than out of it.</summary>
    private static readonly string[] WaysOn = ["open", "Play", "Button"];

    /// <summary>The straight way from a lost board to the map, and from there to the first shot.</summary>
    private static readonly string[] WayToBoard =
        ["/Give Up", "/Series Warning/Window/Button", "/open", "/Intro/Window/Button", "/Master Speaks/Window/Button", "/Slot Machine/Window/Button"];

    private readonly QuietGame _game;
    private readonly Ledger _ledger;
    private readonly Dictionary<string, int> _pressed = [];

    private Walk(QuietGame game)
    {
        _game = game;
        game.IsExpected = static error => ToldToFail.Any(error.Contains);
        BeginSomewhere();
        Open();
        _ledger = new Ledger(game);
        game.OnFrame = _ledger.Look;
    }

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static BoardManager? Board => Managers.InstanceInitialized() ? Managers.boardManager.Alive() : null;

    private bool IsDialogOpen => _game.Find<DialogFrame>() is not null || _game.Find<AlertDialog>() is { screen.ActiveInTree: true };

    private bool CanShoot =>
        Board is { canShoot: true } && !SharedManagers.levelManager.isLoadingScreenUp && !Managers.bossBattleManager.isBossControllingShooter && !IsDialogOpen && !_game.IsInLesson;

    public static void Play(QuietGame game) => new Walk(game).Play();

    private void Play()
    {
        for (int step = 0; step < Steps; step++) Step();
        GoOnToBoard();
    }

    /// <summary>Gives the player a past: levels won, coins and hearts.</summary>
    private void BeginSomewhere()
    {
        List<LevelInfo> levels = LevelList.Read(_game.Host.Content).Levels;
        // Some things are only for those who have reached the end.
        int reached = Math.Min(_game.Chance.Next(levels.Count + 10), levels.Count - 1);
        while (reached > 0 && levels[reached].seriesID.Length > 0 && levels[reached].seriesID == levels[reached - 1].seriesID) reached--;
        if (reached > 0) Saved.RecordLevelData(LevelManager.FirstLevelTutorial, 20000, 2);
        foreach (LevelInfo level in levels.Take(reached)) Saved.RecordLevelData(level.sceneName, 20000, _game.Chance.Next(1, 4));
        if (reached > 0) Saved.UnlockLevel(levels[reached].sceneName);
        Saved.RecordCoinData(Pick(0, 5, 15, 40, 100, 400));
        if (_game.Chance.Next(2) == 0) Saved.RecordLifeData(_game.Chance.Next(4), _game.Host.Clock.UtcNow.AddMinutes(_game.Chance.Next(1, 30)));
        _game.Note($"stands before {levels[reached].sceneName} with {Saved.GetCoinBalance()} coins and {Saved.GetLifeCount()} hearts");
        InviteFriends();
        if (_game.Chance.Next(10) > 0) return;
        _game.Note("stands before a gate that is shut");
        _game.Host.Scenes.LoadNow("crew-gate");
        _game.Run(5f);
    }

    /// <summary>Half of the players have friends, who write to them.</summary>
    private void InviteFriends()
    {
        if (_game.Chance.Next(2) == 0) return;
        JsonText.TryParseMap(_game.Host.Content.ReadText("tunables/friends.json"), out JsonMap? crew);
        crew!["login"] = "full";
        crew["profile"] = new JsonMap { ["id"] = "player-1", ["name"] = "You", ["picture"] = "friend-you" };
        crew["inbox"] = Enumerable.Range(0, _game.Chance.Next(6)).Select(object? (number) => new JsonMap
        {
            ["id"] = $"letter-{number}",
            ["data"] = Pick("GrantLife", "GrantLife", "RequestLife", "ReturnLife"),
            ["created_time"] = $"2026-05-04T0{number}:00:00Z",
            ["from"] = new JsonMap { ["name"] = "Greta", ["id"] = "greta" },
        }).ToList();
        string file = _game.Host.Data.PathOf("services/friends.json");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, JsonText.Write(crew));
    }

    private void Open()
    {
        if (_game.Scene == LevelManager.MetamapSceneName) return;
        _game.Host.Scenes.LoadNow(LevelManager.MetamapSceneName);
        _game.Run(2f);
    }

    private void Step()
    {
        switch (_game.Chance.Next(100))
        {
            case < 60 when CanShoot: PlayOn(); break;
            case < 60 when Board is not null && !IsDialogOpen: WatchBoard(20f); break;
            case < 76: PressSomething(); break;
            case < 80: Do("back", _game.PressBack, 0.3f); break;
            case < 83: Do("wait", static () => { }, Pick(0.5f, 2f, 4f)); break;
            case < 90: ChangeAnswers(); break;
            case < 93: LeapInTime(Pick(1, 5, 31, 60, 200)); break;
            case < 94: LeapInTime(60 * Pick(14, 24, 24, 50, 24 * 8, -3, -30)); break;
            case < 95: LeaveWindow(); break;
            case < 97: MeetChallenges(); break;
            case < 98: Restart(isKilled: true); break;
            default: Restart(isKilled: false); break;
        }
    }

    private T Pick<T>(params ReadOnlySpan<T> all) => all[_game.Chance.Next(all.Length)];

    private void Do(string what, Action act, float seconds)
    {
        _game.Note(what);
        act();
        _game.Run(seconds);
    }

    // Around the boards

    /// <summary>What was pressed least attracts most, and half of the time only what leads on.</summary>
    private void PressSomething()
    {
        List<Node> buttons = FindButtons();
        // The map has many levels: most happens on the last ones.
        if (_game.Chance.Next(2) == 0 && buttons.FindAll(static button => WaysOn.Contains(button.Name)) is { Count: > 0 } waysOn) buttons = [.. waysOn.TakeLast(10)];
        if (buttons.MinBy(button => _pressed.GetValueOrDefault(button.Path) + _game.Chance.NextSingle() * 3f) is { } button) Press(button);
        else _game.Run(0.3f);
    }

    private void Press(Node button)
    {
        string name = button.Path;
        _pressed[name] = _pressed.GetValueOrDefault(name) + 1;
        int taps = _game.Chance.Next(8) == 0 ? 2 : 1;
        Do(taps == 1 ? name : $"{name} twice", () =>
        {
            for (int i = 0; i < taps; i++) _game.Press(button);
        }, Pick(0f, 0.1f, 0.5f, 1f, 2f));
    }

    private List<Node> FindButtons()
    {
        // Buttons find their places when they are drawn.
        _game.Host.Draw();
        // With the account the walk would end.
        return _game.FindReachableButtons().FindAll(static button => !button.Path.EndsWith("/Delete Account/Window/Delete", StringComparison.Ordinal));
    }

    private void ChangeAnswers()
    {
        (string key, string answer) = Pick(
            ("answers.store", Pick("buy", "buy", "later", "fail", "cancel")), ("answers.video", Pick("watched", "watched", "closed", "fail", "expired")),
            ("answers.friends", Pick("login", "send", "send", "fail", "cancel")), ("offline", Pick("true", "false", "false", "false")));
        _game.Note($"{key} {answer}");
        ServiceSettings.Set(key, answer);
    }

    private void LeapInTime(int minutes) => Do($"{minutes} minutes pass", () => _game.LetPass(TimeSpan.FromMinutes(minutes)), 0.5f);

    private void LeaveWindow()
    {
        Do("leaves the window", () => _game.Host.NotifyFocus(false), 0.2f);
        _game.LetPass(TimeSpan.FromMinutes(Pick(0, 1, 40, 900)));
        Do("comes back", () => _game.Host.NotifyFocus(true), 0.2f);
    }

    /// <summary>Meets most of the day's challenges, often enough of them for the prize wheel.</summary>
    private void MeetChallenges()
    {
        ChallengeManager challenges = SharedManagers.challengeManager;
        if (!challenges.AreChallengesAvailable()) return;
        _game.Note("meets challenges");
        foreach (var challenge in challenges.todaysChallenges)
            if (_game.Chance.Next(4) > 0) Saved.UpdateChallengeTrackingData(ChallengeManager.CounterOf(challenge.challengeType), challenge.amount);
    }

    private void Restart(bool isKilled)
    {
        _game.Note(isKilled ? "KILL" : "QUIT");
        if (!isKilled)
        {
            _game.Host.Quit();
            _ledger.Look();
        }
        _game.Start();
        _ledger.Compare(isKilled);
        Open();
    }

    // On a board

    private void PlayOn()
    {
        switch (_game.Chance.Next(10))
        {
            case < 3: Do("shoots", () => _game.Tap(new Vector3(_game.Chance.NextSingle() * 8f - 4f, _game.Chance.NextSingle() * 3f - 2f, 0f)), 0f); break;
            case < 7: Do("wins", Win, 0f); break;
            default: Do("loses", Lose, 0f); break;
        }
        WatchBoard(Pick(1f, 5f, 40f, 40f));
    }

    private void Win()
    {
        if (!TryShoot()) return;
        Managers.playerScoreManager.score += Pick(0, 30000, 900000);
        foreach (Peg peg in Pick(Managers.pegManager.redPegsAndBricks, Managers.pegManager.allPegsAndBricks).ToList()) peg.OnCollision(null);
        // Eggs, treasures and style shots, of which no peg knows.
        if (Managers.feverManager.feverStyle == FeverManager.Style.OriginalZonkle) return;
        foreach (EggHatcher egg in Managers.eggHatcherObjective?.GetRemainingEggs().ToList() ?? []) egg.TakeHits(ZonklePhysicsComponent.AllHits);
        foreach (LevelObjective objective in Managers.objectivesManager.objectives.ToList())
            if (objective is not EggHatcherObjective) objective.ModifyCurrentValue(Math.Max(0, objective.GetGoalValue() - objective.currentValue));
    }

    /// <summary>With the last ball, a puffer out of breath or an egg on the floor.</summary>
    private void Lose()
    {
        if (_game.Chance.Next(3) == 0) Managers.timeBombManager.timeBombs.ForEach(static bomb => bomb.AddTurns(1 - bomb.currentTurnsRemaining));
        else if (Managers.eggHatcherObjective is null || _game.Chance.Next(2) == 0) Board!.SetBallCount(1);
        if (!TryShoot()) return;
        Board!.PreventCoinFlip();
        if (Managers.eggHatcherObjective is not null && Board.ballCount > 0 && !SharedManagers.boostManager.IsEggNetOut()) Board.DroppedEgg();
    }

    private bool TryShoot()
    {
        if (!Managers.objectRegistry.activeShooter.Shoot(true, true)) return false;
        _game.Run(0.2f);
        return Board?.state == BoardManager.State.ShotInProgress;
    }

    /// <summary>Lets the game run until the player has something to do.</summary>
    private void WatchBoard(float most)
    {
        for (float seconds = 0f; seconds < most && Board is not null && !CanShoot && !IsDialogOpen && !_game.IsInLesson; seconds += 0.5f) _game.Run(0.5f);
    }

    // The end

    /// <summary>Whatever has happened, the player can go on.</summary>
    private void GoOnToBoard()
    {
        _game.Note("goes on to a board");
        ServiceSettings.Set("offline", "false");
        ServiceSettings.Set("answers.store", "cancel");
        LeapInTime(60 * 24);
        for (int presses = 0; presses < PressesToBoard && !CanShoot; presses++)
        {
            if (FindButtons().FindAll(static button => WayToBoard.Any(button.Path.EndsWith)) is { Count: > 0 } ways) Press(ways[_game.Chance.Next(ways.Count)]);
            else if (_game.Chance.Next(2) == 0) PressSomething();
            else Do("back", _game.PressBack, 1f);
            WatchBoard(10f);
        }
        _game.Expect(CanShoot, "no way leads to a board");
        if (!CanShoot) return;
        // With a ball or with lightning.
        bool isShot = false;
        Board!.OnStateChanged += state => isShot |= state == BoardManager.State.ShotInProgress;
        // The first lesson wants the cannon to be turned before it fires.
        Do("aims", () => _game.Swipe(new Vector3(-3f, -2f, 0f), new Vector3(3f, -2f, 0f)), 0.5f);
        Do("shoots", () => _game.Tap(new Vector3(1f, 0f, 0f)), 1f);
        _game.Expect(isShot, "no shot can be fired");
        _ledger.CloseBook();
    }
}
