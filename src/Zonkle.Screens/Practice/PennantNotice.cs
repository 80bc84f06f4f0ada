using Zonkle.Engine.Input;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Live.Social;
using Zonkle.Screens.Dialogs;

namespace Zonkle.Screens.Practice;

/// <summary>A new pennant is hung out at the foot of the screen for a moment. Several come one after the other.</summary>
public sealed class PennantNotice : Component
{
    private const string TemplateName = "global/pennant-notice";

    /// <summary>Seconds without anything else opening before the notice comes.</summary>
    private const float OpeningSeconds = 1f;

    /// <summary>Points that it hides, from the middle of the screen's lower edge: its middle, and along its upper side.</summary>
    private static readonly Vector2[] Hidden = [new(0f, 120f), new(-300f, 216f), new(0f, 216f), new(300f, 216f)];

    private static readonly PerHost<Queue<string>> Waiting = new(_ => new Queue<string>());

    public SpriteWidget pennant = null!;
    public Label title = null!;
    public Label text = null!;

    /// <summary>Holds all of it, hidden until its moment has come.</summary>
    public Node place = null!;

    /// <summary>Seconds on the screen, the way in and out included.</summary>
    [Within(1, 20)] public float seconds = 4.8f;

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
        // Between two dialogs the screen is free only for a moment: the notice waits until it stays free.
        for (float free = 0f; free < OpeningSeconds; free = HasRoom() ? free + Clock.RealDelta : 0f) yield return Wait.Frame;
        place.SetActive(true);
        float shown = 0f;
        for (; shown < seconds && HasRoom(); shown += Clock.RealDelta) yield return Wait.Frame;
        // Whoever had no time to read it sees it again.
        if (shown > 0.5f * seconds) Waiting.Value.Dequeue();
        Host.Destroy(Node);
        if (Waiting.Value.Count > 0) ShowNext();
    }

    /// <summary>A board is played to its end first, bonus game and all, and a Master who speaks is heard out.</summary>
    private bool HasRoom() =>
        (!Managers.InstanceInitialized() || Managers.boardManager.IsLevelFinished()) && !SharedManagers.levelManager.isLoadingScreenUp
        && Host.Scenes.FindComponent<MasterDialog>() is null && !HidesButton();

    /// <summary>Some dialogs have a button at the foot of the screen. The map's levels, which lie there too, can be scrolled.</summary>
    private bool HidesButton()
    {
        float foot = Node.Require<UiRoot>().VisibleArea.Min.Y;
        foreach (Vector2 point in Hidden)
            if (Host.Service<TouchRouter>().FindTarget(Node.ToWorldPoint(new Vector3(point.X, foot + point.Y, 0f))) is { } target
                && target.Get<Button>() is not null && target.GetAbove<UiRoot>() is not null) return true;
        return false;
    }

    private static void ShowNext()
    {
        EngineHost host = EngineHost.Current;
        host.Content.GetTemplate(TemplateName).Instantiate<PennantNotice>(host.Scenes.Survivors);
    }
}
