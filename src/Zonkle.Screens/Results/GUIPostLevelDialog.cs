using CustomBoneAnimation;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;
using Zonkle.Screens.Dialogs;

namespace Zonkle.Screens.Results;

/// <summary>The result of a level, with the Master who shares the joy or the sorrow.</summary>
public sealed class GUIPostLevelDialog : Component, IResultDialog
{
    // What the template holds

    public Button retryButton = null!;
    public Button nextButton = null!;

    /// <summary>Stands alone where there is no next level to offer.</summary>
    public Button retryButtonCentered = null!;

    /// <summary>All that only a victory, or only a defeat, shows.</summary>
    public Node victory = null!;
    public Node defeat = null!;
    public Label victoryOutcome = null!;
    public Label defeatOutcome = null!;
    public Label levelName = null!;
    public Label newScore = null!;
    public List<Label> objectivesText = [];
    public SpriteWidget objectiveIconPlaceholder = null!;

    /// <summary>The points first, then the level's own objective.</summary>
    public List<Node> completeIcons = [];
    public List<Node> incompleteIcons = [];

    public List<Node> stars = [];
    public Node emptyStars = null!;
    public CharacterAnimation.State winCharacterState = CharacterAnimation.State.ShooterExcited;
    public CharacterAnimation.State lossCharacterState = CharacterAnimation.State.ShooterDisappointed;

    /// <summary>Belongs to the centred button, which can lead on instead.</summary>
    public Node retryIcon = null!;

    /// <summary>The rim on which whoever has lost hangs his head.</summary>
    public SpriteWidget defeatPanel = null!;
    public Node defeatRim = null!;

    private CharacterAnimation.State _mood;
    private bool _eventWaitingForRetryAsContinue;

    public event Action? OnRetry;

    public event Action? OnNext;

    public event Action? OnClose;

    // Set up by the owner

    public void SetOutcome(bool success)
    {
        victory.SetActive(success);
        defeat.SetActive(!success);
        (success ? victoryOutcome : defeatOutcome).Text = DialogManager.Localized(success ? "UIPostLevelSuccess" : "UIPostLevelFailed");
        Managers.soundManager.PostDialogOpen(success);
        _mood = success ? winCharacterState : lossCharacterState;

        _eventWaitingForRetryAsContinue = success && SharedManagers.eventManager.IsCurrentLevelAnEventLevel();
        bool isAlone = !success || _eventWaitingForRetryAsContinue;
        retryButton.Node.SetActive(!isAlone);
        nextButton.Node.SetActive(!isAlone);
        retryButtonCentered.Node.SetActive(isAlone);
        retryIcon.SetActive(!success);
        if (!success)
        {
            DialogCharacter character = Node.Require<DialogCharacter>();
            (character.targetWidget, character.characterPlaceholder, character.stance) = (defeatPanel, defeatRim, RigStance.AtPanel);
        }
        SetCaption(retryButton, "UIButtonRetry");
        SetCaption(nextButton, "UIBossBattleResultNext");
        SetCaption(retryButtonCentered, _eventWaitingForRetryAsContinue ? "UIButtonContinue" : "UIButtonRetry");
    }

    /// <summary>Shows the score and the stars of this play. The best score so far has no place in the dialog.</summary>
    public void SetScores(int bestScorePoints, int newScorePoints, int newStars)
    {
        newScore.Text = string.Format(DialogManager.Localized("YourScoreTextFormatID"), ScoreUIController.FormatScoreString(newScorePoints));
        for (int i = 0; i < stars.Count; i++) stars[i].SetActive(i < newStars);
    }

    public override void OnStart()
    {
        levelName.Text = LevelHeading.GetLevelTitle();
        LevelHeading.SetupObjectives(objectivesText, objectiveIconPlaceholder);
        if (!SharedManagers.levelManager.keepsStars)
        {
            // The score moves up into the room of the stars.
            emptyStars.SetActive(false);
            newScore.Node.LocalPosition = (levelName.Node.LocalPosition + objectivesText[0].Node.Parent!.LocalPosition) * 0.5f;
        }
        ScoreManager score = Managers.playerScoreManager;
        ShowCompletion(0, score.runningTotalScore >= score.starThresholds[1]);
        ShowCompletion(1, Managers.objectivesManager.GetPrimaryObjective()?.IsSatisfied() == true);
        var character = Node.Require<DialogCharacter>();
        character.Show();
        character.Play(_mood);
    }

    // Called by the dialog's buttons

    public void OnRetryButtonRelease()
    {
        if (_eventWaitingForRetryAsContinue) OnNextButtonRelease();
        else DialogManager.Answer(this, OnRetry);
    }

    public void OnNextButtonRelease() => DialogManager.Answer(this, OnNext);

    public void OnCloseButtonRelease() => DialogManager.Answer(this, OnClose);

    private void ShowCompletion(int objective, bool isComplete)
    {
        completeIcons[objective].SetActive(isComplete);
        incompleteIcons[objective].SetActive(!isComplete);
    }

    private static void SetCaption(Button button, string key) => button.Caption!.Text = DialogManager.Localized(key);
}
