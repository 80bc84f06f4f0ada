using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Game;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Boosts;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Boosts;
using Zonkle.Screens.Events;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Lessons;
using Zonkle.Screens.LevelStart;
using Zonkle.Screens.Map;
using Zonkle.Screens.Results;
using Zonkle.Screens.Shop;
using Zonkle.TirelessPlayer;

namespace Zonkle.BoardPlayer;

/// <summary>
/// One person's way from the first start of the game to the end of its map: the real game with its dialogs, on one save.
/// Whatever he decides stands in <see cref="Answer"/>.
/// </summary>
internal sealed class Journey : IDisposable
{
    /// <summary>Frames from one answer to the next: what he has pressed needs a moment.</summary>
    private const int FramesToAnswer = 30;

    // Seconds for which he looks before he acts; the simulated hand needs none
    private const float SecondsToAim = 4f;
    private const float SecondsToRead = 2f;

    /// <summary>Whoever has lost so often on a board uses the boosts and Masters that he was given.</summary>
    private const int LossesBeforeHelp = 2;

    /// <summary>With so few targets left he pays for more balls.</summary>
    private const int TargetsWorthCoins = 3;

    /// <summary>Minutes of play after which he has given up.</summary>
    private const float LongestJourney = 1500f;

    private readonly QuietGame _game;
    private readonly Aim _aim;
    private readonly Ledger _ledger;
    private readonly HashSet<Component> _seen = [];
    private readonly Dictionary<string, int> _opened = [];

    /// <summary>How often he had to wait for a heart, in each evening.</summary>
    private readonly List<int> _waits = [];

    private double _secondsThought, _bedtime;
    private long _coins;
    private int _coinsGot, _coinsSpent;

    /// <summary>The last board on which he took a boost.</summary>
    private BoardManager? _helpedBoard;

    private Journey(Skill skill, int seed)
    {
        _game = new QuietGame(seed);
        _aim = new Aim(skill, new Random(seed));
        BeginEvening();
        _ledger = new Ledger(_game);
        _game.OnFrame = KeepAccount;
    }

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static BoostManager Boosts => SharedManagers.boostManager;

    private static BoardManager? Board => Managers.InstanceInitialized() ? Managers.boardManager.Alive() : null;

    private double Minutes => (_game.Seconds + _secondsThought) / 60;

    private bool IsTired => Minutes > _bedtime;

    private bool NeedsHelp => Saved.GetLivesLostOnLevel(_game.Scene) >= LossesBeforeHelp;

    public static PlayedJourney Play(Skill skill, int seed)
    {
        using var journey = new Journey(skill, seed);
        return journey.Play();
    }

    private PlayedJourney Play()
    {
        for (int frame = 0; !SharedManagers.levelManager.HasCompletedLastLevel() && Minutes < LongestJourney; frame++)
        {
            _game.RunFrame();
            if (SharedManagers.levelManager.isLoadingScreenUp) continue;
            if (frame % FramesToAnswer == 0 && Answer()) Think(SecondsToRead);
            else if (Board is not null) PlayOn();
        }
        InventoryItemData[] boosts = [.. Saved.GetInventory().Where(static item => item.category == BoostManager.BoostInventoryCategory)];
        return new PlayedJourney
        {
            HasArrived = SharedManagers.levelManager.HasCompletedLastLevel(),
            HeartsLost = Saved.GetLevels().Where(static level => level.livesLost > 0).ToDictionary(static level => level.name!, static level => level.livesLost),
            Waits = [.. _waits],
            Minutes = Minutes,
            CoinsGot = _coinsGot,
            CoinsSpent = _coinsSpent,
            BoostsGot = boosts.Sum(static boost => boost.count + boost.used),
            BoostsUsed = boosts.Sum(static boost => boost.used),
            Opened = _opened,
            Faults = [.. _game.Finds],
            Diary = [.. _game.Diary],
        };
    }

    public void Dispose() => _game.Dispose();

    private void KeepAccount()
    {
        _ledger.Look();
        long change = Saved.GetCoinBalance() - _coins;
        _coins += change;
        if (change > 0) _coinsGot += (int)change;
        else _coinsSpent -= (int)change;
    }

    private void Think(float seconds)
    {
        _secondsThought += seconds;
        _game.LetPass(TimeSpan.FromSeconds(seconds));
    }

    // Evenings

    private void BeginEvening()
    {
        _waits.Add(0);
        _bedtime = Minutes + _game.Chance.Next(60, 90);
        _game.Note($"evening {_waits.Count} begins with {Saved.GetLifeCount()} hearts and {Saved.GetCoinBalance()} coins");
        _game.Host.Scenes.LoadNow(LevelManager.MetamapSceneName);
        _game.RunFrame();
    }

    private void Sleep()
    {
        _game.Host.Quit();
        _ledger.Look();
        DateTime now = _game.Host.Clock.LocalNow;
        _game.LetPass(now.Date.AddDays(1).AddHours(19) - now);
        _game.Start();
        _ledger.Compare(isKilled: false);
        BeginEvening();
    }

    private void WaitForHeart(bool canWatchFilm)
    {
        _waits[^1]++;
        if (canWatchFilm) Count("Lives with a film, which he doesn't watch");
        TimeSpan time = LifeManager.instance.GetTimeUntilNextLife();
        _game.Note($"waits {time.TotalMinutes:0} minutes for a heart");
        _game.LetPass(time + TimeSpan.FromSeconds(1));
    }

    // What he decides

    /// <summary>Answers whatever is open, or goes on from the map; false if there is nothing to do.</summary>
    private bool Answer()
    {
        foreach (Component opened in (Component[])[.. _game.Host.Scenes.FindComponents<DialogFrame>(), .. _game.Host.Scenes.FindComponents<TutorialText>()])
            if (_seen.Add(opened)) Count(opened.Node.Name);

        if (_game.IsInLesson) return PressSomething();
        if (Find<AdsSpinnerDialog>() is { } wheel) wheel.OnSpinButtonRelease();
        else if (Find<StageRemixSpinDialog>() is { } slots) slots.OnSpinButtonRelease();
        else if (Find<GUILifeBankDialog>() is { } lives)
        {
            if (LifeManager.instance.HasLife()) lives.OnCloseButtonRelease();
            else if (lives.coinBuyButton.ActiveSelf && CanPay(lives.coinAmount)) lives.OnMoreLivesButtonRelease();
            else WaitForHeart(lives.videoPlace.ActiveSelf);
        }
        else if (Find<PointOfLossWarningDialog>() is { } warning) warning.OnGiveUpButtonClicked();
        else if (Find<GUIPointOfLossDialog>() is { } offer)
        {
            bool isFree = !offer.coinBuyButton.Node.ActiveSelf, isNear = Notes.CountTargetsLeft() <= TargetsWorthCoins;
            if (isFree || (isNear && CanPay(offer.coinAmount))) offer.OnAddBallsClicked();
            else offer.OnEndGameClicked();
        }
        else if (Find<GUIBossBattleResultDialog>() is { } duel) duel.OnGiveUpButtonRelease();
        else if (Find<GUIPostLevelDialog>() is { } result)
        {
            if (Board!.hasWon) result.OnNextButtonRelease();
            else result.OnRetryButtonRelease();
        }
        else if (Find<GUIIntroDialog>() is { } intro)
        {
            if (IsTired) intro.OnCloseButtonRelease();
            else if (intro.hasMaster && intro.masterDescription.Node.ActiveSelf) intro.masterDescription.BuyOrUseCredit();
            else if (NeedsHelp && Find<ConsumableMasterBanner>() is { } master && !intro.masterSelectedFX.ActiveSelf) master.OnClick();
            else Begin(intro);
        }
        else if (Find<EventIntroDialog>() is { } live)
        {
            if (live.playButton.ActiveSelf && !IsTired) live.OnPlayButtonClick();
            else live.OnClose();
        }
        else if (Find<DialogFrame>() is not null) return PressSomething();
        else if (MetaMapManager.instance is not { } map || map.HasAutoClickNode() || map.uiController.inputBlocker.ActiveSelf) return false;
        else if (SharedManagers.challengeManager.GetSpinsRemaining() > 0) SharedManagers.challengeManager.ShowLootSpinner();
        else if (IsTired) Sleep();
        else if (map.uiController.eventIcon is { playButton.ActiveInTree: true } today) today.OnClick();
        else map.GetLastUnlockedNode()!.ProcessClick();
        return true;
    }

    private void Begin(GUIIntroDialog intro)
    {
        if (NeedsHelp) intro.introDialogBoosts.Find(static tile => tile.unlockedButton.ActiveSelf && BoostManager.GetBoostInventoryCount(tile.boostType) > 0)?.ToggleBoostEnabled();
        _game.Note($"{_game.Scene} begins with {Saved.GetLifeCount()} hearts, {Saved.GetLivesLostOnLevel(_game.Scene)} lost here");
        intro.OnPlayButtonRelease();
    }

    private T? Find<T>() where T : Component => _game.Find<T>();

    private void Count(string what)
    {
        _opened[what] = _opened.GetValueOrDefault(what) + 1;
        _game.Note($"sees {what}");
    }

    private static bool CanPay(Label price) => int.TryParse(price.Text, out int coins) && coins <= Saved.GetCoinBalance();

    /// <summary>Takes the boost that a lesson offers. Other lessons and messages are read and sent away.</summary>
    private bool PressSomething()
    {
        // Buttons find their places when they are drawn.
        _game.Host.Draw();
        List<Node> buttons = _game.FindReachableButtons();
        // A dialog that is just leaving bares those of the board.
        if (!_game.IsInLesson) buttons.RemoveAll(static button => button.GetAbove<DialogFrame>() is null);
        Node? boost = buttons.Find(static button => button.GetAbove<BoostButton>() is not null);
        if (boost is not null) _helpedBoard = Board;
        if ((boost ?? buttons.FirstOrDefault()) is not { } button) return false;
        _game.Note($"presses {button.Path}");
        _game.Press(button);
        return true;
    }

    // On a board

    private void PlayOn()
    {
        Hands.Move(QuietGame.Frame);
        if (Hands.FindLoadedCannon() is not { } cannon || Find<DialogFrame>() is not null || _game.IsInLesson) return;
        Think(SecondsToAim);
        if (NeedsHelp && _helpedBoard != Board) UseBoost();
        if (Boosts.IsLightningStrikeActive())
        {
            _game.Tap(PegManager.FindPegsOnBoard(Managers.pegManager.redPegsAndBricks)[0].Node.Position);
            _game.Run(1f);
            return;
        }
        _aim.Turn(cannon);
        // The guide follows the aim, and some powers follow the guide.
        if (cannon == Managers.objectRegistry.primaryShooter) _game.RunFrame();
        // Not at once, since the cannon may help a player who keeps losing.
        cannon.Shoot(false, false);
    }

    /// <summary>One of those that he has, on each try.</summary>
    private void UseBoost()
    {
        _helpedBoard = Board;
        BoostButton? boost = _game.Host.Scenes.FindComponents<BoostButton>()
            .Find(static button => button.isOffered && button.unlocked && BoostManager.GetBoostInventoryCount(button.boostType) > 0 && Boosts.CanActivateBoost(button.boostType));
        if (boost is not null) Boosts.ActivateBoost(boost.boostType);
    }
}
