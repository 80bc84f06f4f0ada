using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Live.Social;
using Zonkle.Screens.Dialogs;

namespace Zonkle.Screens.Practice;

/// <summary>A new pennant is hung out at the foot of the screen for a moment. Several come one after the other.</summary>
public sealed class PennantNotice : Component
{
    private const string TemplateName = "global/pennant-notice";

    private static readonly PerHost<Queue<string>> Waiting = new(_ => new Queue<string>());

    public SpriteWidget pennant = null!;
    public Label title = null!;
    public Label text = null!;

    /// <summary>Holds all of it, hidden until its moment has come.</summary>
    public Node place = null!;

    /// <summary>On the screen, its way in and out included.</summary>
    [Within(1, 20)] public float seconds = 3.4f;

    public static void Show(string identifier)
    {
        Waiting.Value.Enqueue(identifier);
        if (Waiting.Value.Count == 1) ShowNext();
    }

    public override void OnStart()
    {
        string identifier = Waiting.Value.Peek();
        AchievementMapping? achievement = SharedManagers.achievementsManager.All.FirstOrDefault(known => known.GooglePlayIdentifier == identifier);
        pennant.Sprite = "pennant-" + identifier;
        title.Text = DialogManager.Localized("AchievementWonID");
        text.Text = DialogManager.Localized("Achievement" + achievement?.Achievement);
        StartTask(HangOut());
    }

    /// <summary>Most pennants are won at the end of a level, just before its dialogs open: none of them hides the notice.</summary>
    public override void OnLateUpdate() => Host.Service<PanelStack>().BringForward(Node);

    private IEnumerator<Wait> HangOut()
    {
        // A board is played to its end first, bonus game and all, and a Master who speaks is heard out.
        yield return Wait.Until(() => (!Managers.InstanceInitialized() || Managers.boardManager.IsLevelFinished()) && Host.Scenes.FindComponent<MasterDialog>() is null);
        place.SetActive(true);
        yield return Wait.RealSeconds(seconds);
        Host.Destroy(Node);
        Waiting.Value.Dequeue();
        if (Waiting.Value.Count > 0) ShowNext();
    }

    private static void ShowNext()
    {
        EngineHost host = EngineHost.Current;
        host.Content.GetTemplate(TemplateName).Instantiate<PennantNotice>(host.Scenes.Survivors);
    }
}
