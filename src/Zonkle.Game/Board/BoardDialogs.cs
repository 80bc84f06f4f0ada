using Zonkle.Game.Board.Speeches;
using Zonkle.Game.Boosts;

namespace Zonkle.Game.Board;

// The dialogs themselves live in a project above this one. These interfaces are all that the board knows of them.

/// <summary>Shown before a level: what it asks for, and the Masters and boosts that the player can take along.</summary>
public interface IIntroDialog
{
    event Action? OnPlay;
    event Action? OnClose;
}

/// <summary>The slot machine that picks the Master on a level that leaves him to chance.</summary>
public interface IRemixSpinDialog
{
    event Action? OnPlay;
}

public interface IObjectiveBanner
{
    /// <summary>The board may be revealed now; the banner itself takes a moment longer to go.</summary>
    event Action? OnDismiss;

    void Show();
}

public interface IMasterDialog
{
    /// <summary>Speaks the level's text with this number, from the text tables.</summary>
    void InitializeFrom(MasterDialogData data, int index);

    void InitializeFromData(MasterDialogData data);

    void SetDismissAction(Action action);
}

public interface IInstructionsDialog
{
    void InitializeFrom(InstructionsDialogData data);

    void SetDismissAction(Action action);
}

public interface IPauseMenuDialog
{
    void Activate(Action resumeCallback, Action replayCallback, Action quitCallback);
}

public interface IQuitConfirmationDialog
{
    void Activate(bool isRestart, Action resumeCallback, Action quitCallback);
}

/// <summary>Warns a player who gives up in the middle of a series that it will start over.</summary>
public interface ISeriesWarningDialog
{
    Action? declineWawrningCallback { set; }
    Action? dlgCloseCallback { set; }

    /// <summary>Says that he loses a life, too.</summary>
    void ShowLoseLifeText();
}

public interface IResultDialog
{
    event Action? OnRetry;
    event Action? OnNext;
    event Action? OnClose;

    void SetOutcome(bool success);

    void SetScores(int bestScorePoints, int newScorePoints, int newStars);
}

public interface IDuelResultDialog
{
    event Action? OnNext;

    void SetBossBattleResult(bool playerWon, int playerPoints, int bossPoints);
}

public interface ILifeBankDialog
{
    event Action? OnClose;

    /// <summary>Where it was opened, for reports.</summary>
    string openedAt { set; }
}

/// <summary>Explains what a Master's heart means for this level.</summary>
public interface IMasterHeartInfoDialog
{
    void SetBodyTextID(string textID);
}

/// <summary>Offers the boost of a live event after the level.</summary>
public interface IBoostUpsellDialog
{
    Action? OnDialogClosed { set; }
}

/// <summary>The last offers before a level is lost.</summary>
public interface IPointOfLossOffers
{
    /// <summary>One of the callbacks follows: the boost is in stock and may be used, or the level is lost. None does if the level is decided meanwhile.</summary>
    void ShowPointOfLossDialog(PointOfLossType lossType, Boost.BoostType polBoostType, Action useBoostCallback, Action endGameCallback);
}

/// <summary>Asks the player, on one particular level, whether the game may send reminders.</summary>
public interface IReminderQuestion
{
    bool IsRequiredNotificationPermissionDialogInLevel(string levelName);

    void ShowPermissionRequestDialog(Action onComplete);
}

public enum PointOfLossType { OutOfBalls = 0, TimeBomb = 1, EggDropped = 2 }
