using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;
using Zonkle.Game;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Game.Masters;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Progress;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Boosts;
using Zonkle.Screens.LevelStart;

namespace Zonkle.TirelessPlayer;

/// <summary>
/// Plays a board from its first shot to its result. The seed decides which one, whose power the green pegs lend, and the
/// player's mood, so that the last ball, the last orange peg, and powers and boosts together come up all the time.
/// </summary>
public sealed class BoardGame
{
    private const int BoardsInARow = 5;

    /// <summary>Frames between two looks for a dialog or lesson that waits for an answer.</summary>
    private const int FramesOfPatience = 12;

    private static readonly string[] Levels =
        [.. Directory.GetFiles(Path.Combine(ContentFolder.Find(), "levels"), "*.json").Select(static path => Path.GetFileNameWithoutExtension(path)).Order()];

    private static MasterPowersManager.MasterPowerID[] Masters =>
        [.. KnownMasters.All.Where(static master => !master.isBossPower).Select(static master => master.masterPowerID).Except([MasterPowersManager.MasterPowerID.NONE])];

    private readonly QuietGame _game;
    private readonly Random _chance;
    private readonly Mood _mood;
    private readonly BoardManager _board;
    private readonly BoardRules _rules;
    private readonly PegManager _pegs;
    private readonly BoostButton[] _boosts;
    private int _frame;
    private int _waiting;
    private bool _isTurn;
    private bool _wantsPower;

    private BoardGame(QuietGame game)
    {
        _game = game;
        _chance = game.Chance;
        _mood = new Mood(_chance);
        _board = Managers.boardManager;
        _pegs = Managers.pegManager;
        _rules = new BoardRules(game);
        _boosts = [.. game.Host.Scenes.FindComponents<BoostButton>().Where(static button => button.isOffered)];
        if (_boosts.Length == 0) _mood.Boosts = 0f;
    }

    /// <summary>Some boards in a row, as long as all is well.</summary>
    public static void Play(QuietGame game)
    {
        FillPockets(game.Chance);
        long first = (long)game.Seed * BoardsInARow;
        for (long number = first; number < first + BoardsInARow && game.Finds.Count == 0; number++)
        {
            game.Host.Scenes.LoadNow(Levels[number % Levels.Length]);
            // Skips the intro and the Master's speech.
            (Managers.boardManager.introDialogPrefab, Managers.boardManager.replayIntroDialogPrefab) = (null, null);
            Managers.masterDialogManager.dialogList.Clear();
            new BoardGame(game).Play(Masters[number / Levels.Length % Masters.Length]);
        }
    }

    private void Play(MasterPowersManager.MasterPowerID master)
    {
        Prepare(master);
        while (_rules.IsPlaying)
        {
            _game.RunFrame();
            _rules.Watch();
            if (--_waiting > 0) continue;
            if (++_frame % FramesOfPatience == 0 && Answer()) continue;
            switch (_board.state)
            {
                case BoardManager.State.ReadyToShoot when !Managers.bossBattleManager.isBossControllingShooter:
                    TakeTurn();
                    break;
                case BoardManager.State.ReadyToShootFromSecondaryCannon:
                    if (_chance.Next(20) == 0) Fire(Managers.objectRegistry.activeShooter, _chance.NextSingle() * 360f);
                    break;
                default:
                    _isTurn = false;
                    Fidget();
                    break;
            }
        }
        _rules.CheckEnd();
    }

    // Before the first shot

    /// <summary>Everything that can be bought, and the money for more.</summary>
    private static void FillPockets(Random chance)
    {
        PersistedDataManager saved = PersistedDataManager.instance;
        if (chance.Next(2) == 0)
            foreach (string level in Levels) saved.RecordLevelData(level, 20_000, 2);
        saved.RecordCoinData(5000);
        foreach (Boost.BoostType type in Enum.GetValues<Boost.BoostType>()) saved.ModifyInventoryItemCount(BoostManager.BoostInventoryCategory, type.ToString(), 99);
    }

    private void Prepare(MasterPowersManager.MasterPowerID master)
    {
        if (!_board.stageRemixParams.isStageRemixLevel) Managers.masterPowersManager.SetCurrentMaster(master, false);
        _board.SetBallCount(_mood.Balls * Managers.bossBattleManager.sides);
        if (_mood.OrangePegs > 0) _pegs.redPegsCount = _mood.OrangePegs;
        _board.OnStateChanged += state =>
        {
            if (state == BoardManager.State.RevealBoard) TakeAwayPegs();
        };
        _board.OnShotSetup += () => _wantsPower = _mood.HasPowerEachShot;
        _pegs.OnPegTouched += (peg, toucher) =>
        {
            if (!_wantsPower || Managers.bossBattleManager.isBossControllingShooter) return;
            _wantsPower = false;
            if (peg.type != Peg.Type.Green) _board.ActivateMasterPower(peg, toucher);
        };
        if (_chance.NextSingle() < _mood.Boosts) SharedManagers.boostManager.ActivateBoost(Boost.BoostType.SuperMaster);
        _game.Note($"{_game.Scene} with {master}, {_mood}");
    }

    /// <summary>On an empty board most shots miss, and the last peg comes soon.</summary>
    private void TakeAwayPegs()
    {
        if (Managers.curatedRandomnessManager.refillPegs || Managers.objectivesManager.GetPrimaryObjective() is ClearBoardObjective) return;
        Peg[] blue = [.. _pegs.defaultPegsAndBricks.OrderBy(_ => _chance.Next())];
        foreach (Peg peg in blue.Skip(_mood.BluePegs)) _pegs.RemovePeg(peg);
    }

    // What the player does

    /// <summary>Presses a button of whatever asks something: an offer, a lesson, the pause menu.</summary>
    private bool Answer()
    {
        bool isAsked = _game.Find<DialogFrame>() is not null || _game.Find<StageRemixSpinDialog>() is not null || _game.IsInLesson;
        if (!isAsked) return false;
        _rules.Rest();
        if (_chance.Next(3) == 0)
        {
            _game.Note("back");
            _game.PressBack();
        }
        else if (_game.FindReachableButtons() is { Count: > 0 } buttons)
        {
            Node button = buttons[_chance.Next(buttons.Count)];
            _game.Note($"presses {button.Path}");
            _game.Press(button);
        }
        return true;
    }

    /// <summary>While others act, impatient fingers tap, pause and go elsewhere.</summary>
    private void Fidget()
    {
        if (_mood.TapsEvery > 0 && _chance.Next(_mood.TapsEvery) == 0) _game.Tap(new Vector3(_chance.NextSingle() * 10f - 5f, _chance.NextSingle() * 16f - 8f, 0f));
        else if (_mood.PausesEvery > 0 && _chance.Next(_mood.PausesEvery) == 0) Pause();
    }

    private void Pause()
    {
        _game.Note("pause");
        if (_chance.Next(2) == 0)
        {
            _game.PressBack();
            return;
        }
        _game.Host.NotifyFocus(false);
        _game.Run(_chance.NextSingle());
        _game.Host.NotifyFocus(true);
    }

    private void TakeTurn()
    {
        if (!_isTurn)
        {
            _isTurn = true;
            _rules.CheckTurn();
            if (_mood.ShortensFuses) foreach (Game.Elements.TimeBomb bomb in Managers.timeBombManager.timeBombs) bomb.AddTurns(1 - bomb.currentTurnsRemaining);
            if (_mood.IsHasty) return;
            // After a while everything must be at rest.
            if (_chance.Next(4) == 0)
            {
                _game.Run(BoardRules.SecondsToRest);
                _rules.CheckRest();
            }
            _waiting = _chance.Next(60);
            return;
        }
        Shooter cannon = Managers.objectRegistry.primaryShooter;
        if (cannon.justShotBall) return;
        if (SharedManagers.boostManager.IsLightningStrikeActive())
        {
            Strike();
            return;
        }
        if (_chance.NextSingle() < _mood.Boosts)
        {
            BoostButton button = _boosts[_chance.Next(_boosts.Length)];
            _game.Note($"presses {button.boostType}");
            _game.Press(button.button.Node);
            return;
        }
        Fire(cannon, ChooseAngle(cannon));
    }

    private void Strike()
    {
        _game.Note("lightning");
        _game.Tap((FindTarget()?.Node.Position ?? Vector3.Zero) + new Vector3(_chance.NextSingle() - 0.5f, _chance.NextSingle() - 0.5f, 0f));
        _waiting = 30;
    }

    private void Fire(Shooter cannon, float angle)
    {
        cannon.rotationPoint.Angle = angle;
        if (cannon.Shoot(false, _chance.Next(2) == 0)) _game.Note($"fires at {angle:0}°");
    }

    /// <summary>Mostly near an orange peg, else anywhere.</summary>
    private float ChooseAngle(Shooter cannon)
    {
        if (_chance.Next(3) == 0 || FindTarget() is not { } target) return _chance.NextSingle() * 160f - 80f;
        Vector3 way = target.Node.Position - cannon.rotationPoint.Position;
        return Math.Clamp(float.RadiansToDegrees(MathF.Atan2(way.X, -way.Y)) * (1f + 0.25f * _chance.NextSingle()), -85f, 85f);
    }

    private Peg? FindTarget()
    {
        List<Peg> pegs = PegManager.FindPegsOnBoard(_pegs.redPegsAndBricks);
        if (pegs.Count == 0) pegs = PegManager.FindPegsOnBoard(_pegs.allPegsAndBricks);
        return pegs.Count == 0 ? null : pegs[_chance.Next(pegs.Count)];
    }

    /// <summary>How somebody plays.</summary>
    private sealed record Mood
    {
        public Mood(Random chance)
        {
            // Now and then a whole board as it is.
            bool isPatient = chance.Next(12) == 0;
            Balls = isPatient ? 60 : 1 + chance.Next(6);
            OrangePegs = isPatient ? 0 : chance.Next(4);
            BluePegs = isPatient ? int.MaxValue : chance.Next(3) switch { 0 => int.MaxValue, 1 => 1 + chance.Next(4), _ => 6 + chance.Next(12) };
            HasPowerEachShot = chance.Next(4) > 0;
            Boosts = chance.Next(3) switch { 0 => 0f, 1 => 0.3f, _ => 0.75f };
            TapsEvery = chance.Next(3) switch { 0 => 0, 1 => 30, _ => 300 };
            PausesEvery = chance.Next(3) switch { 0 => 0, 1 => 300, _ => 1500 };
            ShortensFuses = chance.Next(3) == 0;
            IsHasty = chance.Next(3) == 0;
        }

        public int Balls { get; }

        /// <summary>0 for as many as the level has.</summary>
        public int OrangePegs { get; }

        public int BluePegs { get; }

        /// <summary>The first peg that a ball touches counts as a green one.</summary>
        public bool HasPowerEachShot { get; }

        /// <summary>How likely he is to use another boost before he fires.</summary>
        public float Boosts { get; set; }

        /// <summary>In frames, on average; 0 for never.</summary>
        public int TapsEvery { get; }

        /// <inheritdoc cref="TapsEvery"/>
        public int PausesEvery { get; }

        /// <summary>Each turn is the last one before the puffers burst.</summary>
        public bool ShortensFuses { get; }

        public bool IsHasty { get; }
    }
}
