using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Duels;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring;
using Zonkle.Progress.Tunables;
using Zonkle.Screens.Dialogs;

namespace Zonkle.Screens.Results;

/// <summary>Who won a duel, with both scores counted up. A lost one can be fought again, for a price, without beginning its series anew.</summary>
public sealed class GUIBossBattleResultDialog : Component, IDuelResultDialog, ABTestable
{
    private const string ABTestVariableBossBattleRebattle = "boss_battle_rebattle";

    /// <summary>At full strength the winner's rays would outshine him.</summary>
    private const float LightStrength = 0.5f;

    // What the template holds

    /// <summary>The winner leans out of the upper porthole, the loser sulks in the lower one.</summary>
    public BossBattleFrameData topFrame = new();
    public BossBattleFrameData bottomFrame = new();

    /// <summary>Shines behind the winner, in his colour.</summary>
    public SpriteWidget light = null!;

    /// <summary>All that only a victory, or only a defeat, shows.</summary>
    public Node victory = null!;
    public Node defeat = null!;
    public Label victoryTitleText = null!;
    public Label defeatTitleText = null!;
    public Color winnerNameColor = Color.White;
    public Color bossNameColor = Color.White;

    /// <summary>Goes on where no rebattle is offered.</summary>
    public Button confirmButton = null!;
    public Button rebattleButton = null!;
    public Button giveUpButton = null!;

    [Within(0, 10)]
    public float scoreTallyDelay = 0.6f;

    [Within(0.01, 10)]
    public float scoreTallyTime = 1.2f;

    /// <summary>How the winner's name swells after the count.</summary>
    [Within(0.01, 10)]
    public float scoreScaleTime = 0.5f;

    [Within(1, 3)]
    public float scoreScaleFactor = 1.3f;

    public Template? purchasePrefab;

    // State

    private bool _rebattleEnabled = true;
    private bool _playerWon = true;
    private int _playerPoints;
    private int _bossPoints;
    private Tween? _count;

    /// <summary>The player goes on: to the next level after a victory, to another try after a defeat.</summary>
    public event Action? OnNext;

    private static BossBattleManager Duel => Managers.bossBattleManager;

    private bool IsRebattleOffered => !_playerWon && _rebattleEnabled && !Duel.isScriptedLoss
        && (BossBattlePurchaseConfirmationDialog.HasOne || SharedManagers.catalogManager.Sells(BossBattlePurchaseConfirmationDialog.RebattleBundle));

    public override void OnCreate()
    {
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return;
        GameDataTunables.IsBossRebattleEnabled(Managers.boardManager.levelDescriptiveName, out bool? enabled);
        _rebattleEnabled = enabled ?? _rebattleEnabled;
    }

    public override void OnStart() => SharedManagers.abTestManager.RegisterTestable(this);

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    public string GetABTestResourceID() => "abtest_boss_battle";

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (!variables.TryGetValue(ABTestVariableBossBattleRebattle, out string? value)) return;
        ABTestManager.TryConvertValueAbsolute(value, ref _rebattleEnabled);
        ShowButtons();
    }

    // Set up by the owner

    public void SetBossBattleResult(bool playerWon, int playerPoints, int bossPoints)
    {
        (_playerWon, _playerPoints, _bossPoints) = (playerWon, playerPoints, bossPoints);
        (MasterPower winner, MasterPower loser) = playerWon ? (Duel.playerMasterPower!, Duel.bossMasterPower!) : (Duel.bossMasterPower!, Duel.playerMasterPower!);
        victory.SetActive(playerWon);
        defeat.SetActive(!playerWon);
        victoryTitleText.Text = DialogManager.Localized("UIBossBattleResultWin");
        defeatTitleText.Text = DialogManager.Localized("UIBossBattleResultLoss", new() { ["{MASTER}"] = Duel.bossMasterPower!.GetLocalizedName() });
        topFrame.masterName.Text = winner.GetLocalizedName();
        topFrame.masterName.Color = playerWon ? winnerNameColor : bossNameColor;
        bottomFrame.masterName.Text = loser.GetLocalizedName();
        bottomFrame.portrait!.Sprite = loser.lossPortraitSprite;
        ShowWinner(winner);
        ShowButtons();
        ShowScores(0f);
        CountScores();
    }

    /// <summary>Lets the winner come over from the cannon, whoever fired last.</summary>
    private void ShowWinner(MasterPower winner)
    {
        Managers.masterPowersManager.SetCurrentMaster(winner.masterPowerID, false);
        DialogCharacter character = Node.Require<DialogCharacter>();
        character.Show();
        character.Play(CharacterAnimation.State.FeverExcited);
        light.Color = character.LightColor.WithAlpha(LightStrength);
    }

    private void ShowButtons()
    {
        bool isOffered = IsRebattleOffered;
        confirmButton.Node.SetActive(!isOffered);
        rebattleButton.Node.SetActive(isOffered);
        giveUpButton.Node.SetActive(isOffered);
        confirmButton.Caption!.Text = DialogManager.Localized(_playerWon || Duel.isScriptedLoss ? "UIBossBattleResultNext" : "UIBossBattleResultRetry");
        rebattleButton.Caption!.Text = string.Format(DialogManager.Localized("RebattleBossLevelBtnID"), Duel.bossMasterPower!.GetLocalizedName());
        giveUpButton.Caption!.Text = DialogManager.Localized("UIBossBattleResultBtnGiveUp");
    }

    // The count

    private void CountScores()
    {
        _count = Node.TweenValue(0f, 1f, scoreTallyTime, ShowScores).After(scoreTallyDelay)
            .OnStart(() => Managers.soundManager.PlayBossScoreTallyStart(_playerWon))
            .OnComplete(() =>
            {
                Managers.soundManager.PlayFeverScoreTallyStop();
                Node winner = topFrame.masterName.Node;
                winner.TweenScaleTo(new Vector3(scoreScaleFactor, scoreScaleFactor, 1f), scoreScaleTime).OnComplete(() => winner.LocalScale = Vector3.One);
            });
    }

    /// <summary>Both scores at a part of the count, from 0 to 1.</summary>
    public void ShowScores(float part)
    {
        (int winner, int loser) = _playerWon ? (_playerPoints, _bossPoints) : (_bossPoints, _playerPoints);
        topFrame.masterScore.Text = ScoreUIController.FormatScoreString((int)(winner * (double)part));
        bottomFrame.masterScore.Text = ScoreUIController.FormatScoreString((int)(loser * (double)part));
    }

    // Called by the dialog's buttons

    public void OnConfirmButtonRelease()
    {
        if (!IsRebattleOffered || purchasePrefab is null)
        {
            OnGiveUpButtonRelease();
            return;
        }
        BossBattlePurchaseConfirmationDialog purchase = DialogManager.SpawnDialog(purchasePrefab).Require<BossBattlePurchaseConfirmationDialog>();
        purchase.purchaseConfirmedCallback = () => Answer(SharedManagers.levelManager.ReloadCurrentLevel);
        purchase.canceledCallback = OnGiveUpButtonRelease;
    }

    public void OnGiveUpButtonRelease() => Answer(OnNext);

    private void Answer(Action? answer)
    {
        // The count ends with the dialog: its ticking would go on until the next scene.
        if (_count is { IsDone: false })
        {
            _count.Stop();
            ShowScores(1f);
            Managers.soundManager.PlayFeverScoreTallyStop();
        }
        DialogManager.Answer(this, answer);
    }
}
