using Zonkle.Engine.Randomness;
using Zonkle.Engine.Tasks;
using Zonkle.Engine.Time;

namespace Zonkle.Engine.Scenes;

/// <summary>
/// A piece of behaviour on a <see cref="Scenes.Node"/>. Steps run in this order: <see cref="OnCreate"/> inside the
/// call that creates it (for a node that is switched off, when it is first switched on), <see cref="OnEnable"/>,
/// <see cref="OnStart"/> before its first step, then the steps of every frame, and <see cref="OnDestroy"/> at the
/// end of the frame in which it was destroyed. An exception ends that one step and is logged.
/// </summary>
public abstract class Component
{
    internal bool Created;
    internal bool Started;

    /// <summary>True once OnDestroy ran and the component left its node.</summary>
    internal bool IsGone;

    internal bool EnabledInTree;
    internal long Serial;

    /// <summary>The node that carries this component.</summary>
    public Node Node { get; internal set; } = null!;

    public EngineHost Host => Node.Host;

    /// <summary>The component's own switch; its node has another.</summary>
    public bool Enabled
    {
        get;
        set
        {
            field = value;
            if (Created) Lifecycle.Refresh(this);
        }
    } = true;

    /// <summary>True while the component is enabled and its node is active in the tree.</summary>
    public bool IsRunning => Enabled && !IsDestroyed && Node.ActiveInTree;

    /// <summary>True from the call to Destroy on. Ask through <see cref="Lifetime.Alive{T}(T)"/>.</summary>
    internal bool IsDestroyed { get; set; }

    protected Clock Clock => Host.Clock;

    /// <summary>The generator for every draw that decides a rule.</summary>
    protected RandomSource Random => Host.Random;

    /// <summary>The generator for decoration: its draws never change a board.</summary>
    protected RandomSource DecorRandom => Host.DecorRandom;

    public virtual void OnCreate() { }

    public virtual void OnEnable() { }

    public virtual void OnStart() { }

    public virtual void OnFixedUpdate() { }

    public virtual void OnUpdate() { }

    public virtual void OnLateUpdate() { }

    /// <summary>Called each frame just before the scene is drawn, without a window too.</summary>
    public virtual void OnBeforeDraw() { }

    public virtual void OnDisable() { }

    public virtual void OnDestroy() { }

    /// <summary>Reaches every active component, survivors of the last scene included, when a scene has been loaded.</summary>
    public virtual void OnSceneLoaded(string sceneName) { }

    /// <summary>The window was minimised or left (true), or came back (false).</summary>
    public virtual void OnPause(bool paused) { }

    public virtual void OnFocus(bool focused) { }

    /// <summary>The program is about to end.</summary>
    public virtual void OnQuit() { }

    /// <summary>Starts a deferred task that lives no longer than this component.</summary>
    public TaskHandle StartTask(IEnumerator<Wait> routine) => Host.Tasks.Start(routine, this);

    public T? Get<T>() where T : class => Node.Get<T>();

    public override string ToString() => $"{GetType().Name} on '{Node?.Name}'";
}
