/*
 * Shows the life count when it is full and otherwise the time to the next life, refreshed on every
 * update. The state at creation is remembered, so that the sheet closes itself only for a player
 * who came with no lives. That path and the button both go through OnCloseClicked, where only the
 * first answer raises OnClose.
 */
using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Ui;

/// <summary>What a player without lives sees: when the next one comes. It leaves by itself when that is there.</summary>
public sealed class GUILifeBankDialog : Component
{
    public Label title = null!;
    public SpriteWidget heart = null!;
    public Label countdown = null!;
    public Label hint = null!;
    public Label buttonText = null!;

    private static readonly PerHost<string> Location = new(_ => "");

    private bool hadLives;

    public static string telemetryLocation { get => Location.Value; set => Location.Value = value; }

    public event Action? OnClose;

    public override void OnCreate()
    {
        hint.Text = DialogManager.Localized("LifeBankReplayHintID");
        buttonText.Text = DialogManager.Localized("OK");
        hadLives = LifeManager.instance.GetLifeCount() > 0;
        ShowLives();
    }

    public override void OnUpdate()
    {
        ShowLives();
        if (!hadLives && LifeManager.instance.GetLifeCount() > 0) OnCloseClicked();
    }

    /// <summary>Named by the dialog's buttons.</summary>
    public void OnCloseClicked() => DialogManager.Answer(this, OnClose);

    private void ShowLives()
    {
        int count = LifeManager.instance.GetLifeCount();
        bool isFull = count >= LifeManager.CalculateMaxLives();
        heart.Sprite = count > 0 ? "map-heart" : "map-heart-empty";
        title.Text = DialogManager.Localized(isFull ? "LifeBankDialogTitleMaxLives" : "LifeBankDialogTitleGetMoreLives");
        // When full, the count stands on both sides, so 6 lives with a maximum of 5 read 6/6;
        // otherwise the time replaces the token in the localized text.
        countdown.Text = isFull ? $"{count}/{count}" : DialogManager.Localized("LifeBankNextLifeID").Replace(LocalizationManager.TOKEN_TIME, LifeManager.instance.GetTimeUntilNextLifeString());
    }
}
