using Zonkle.Engine.Particles;
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Ui;

namespace Zonkle.Game.Presentation;

/// <summary>Makes a copy of a template some time after it was switched on; shown again, it replays the copy's particles.</summary>
public sealed class InstantiateAfterDelay : Component
{
    private const float SameScale = 0.001f;

    [Within(0, 600)]
    public float delay;

    public Template templateToInstantiate = null!;

    /// <summary>Gives the copy its place and scale; null for this node.</summary>
    public Node? transformPlaceholder;

    /// <summary>Both given, the copy is drawn just in front of the widget.</summary>
    public Panel? renderInFrontOfKiwuUiPanel;
    public Renderer? renderInFrontOfKiwuWidget;

    public int renderQueue = 3001;

    [Within(0, 100)]
    public float particlesScale = 1f;

    /// <summary>Where the copy is drawn, in front of the widget.</summary>
    private int _queue;

    public Node? instance { get; private set; }

    public override void OnEnable()
    {
        if (instance.Alive() is not { } copy) this.InvokeAsync(delay, Instantiate);
        else foreach (ParticleSystem system in copy.GetAllBelow<ParticleSystem>(includeInactive: true)) system.Play();
    }

    /// <summary>The widget's place in the order of drawing changes when another dialog comes or goes.</summary>
    public override void OnBeforeDraw()
    {
        if (instance.Alive() is not { } copy || renderInFrontOfKiwuUiPanel is not { } panel || renderInFrontOfKiwuWidget is not { } widget) return;
        int queue = Math.Max(renderQueue, panel.StartingQueue + DialogManager.GetDrawOrder(panel, widget) + 1);
        if (queue == _queue) return;
        _queue = queue;
        foreach (Renderer renderer in copy.GetAllBelow<Renderer>(includeInactive: true)) renderer.Queue = queue;
    }

    private void Instantiate()
    {
        Node place = transformPlaceholder ?? Node;
        instance = templateToInstantiate.Instantiate(Host.Scenes.Root, place.Position);
        instance.Rotation = place.Rotation;
        instance.LocalScale = place.LocalScale;
        instance.SetParent(Node);
        instance.SetActive(true);
        _queue = 0;
        if (MathF.Abs(particlesScale - 1f) <= SameScale) return;
        foreach (ParticleSystem system in instance.GetAllBelow<ParticleSystem>(includeInactive: true)) system.StartSize *= particlesScale;
    }
}
