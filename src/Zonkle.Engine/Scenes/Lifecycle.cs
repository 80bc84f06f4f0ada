/*
 * Turns changes of activity into the create, enable and disable calls of components. Node gathers
 * the components affected and hands them to ActivityChanged, which, when switching on, sorts them
 * by ComponentKind and takes each through Create and Refresh before the next. Component.Enabled
 * goes straight to Refresh, so both switches meet in EnabledInTree, the state last announced.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Scenes;

/// <summary>Which steps a component type takes part in, and where it stands among the others.</summary>
internal sealed record ComponentKind(int Order, bool Fixed, bool Update, bool Late, bool BeforeDraw)
{
    private static readonly ConcurrentDictionary<Type, ComponentKind> Known = [];

    public static ComponentKind Of(Component component) => Known.GetOrAdd(component.GetType(), static type => new ComponentKind(
        type.GetCustomAttribute<ExecutionOrderAttribute>()?.Order ?? 0,
        Has(type, nameof(Component.OnFixedUpdate)),
        Has(type, nameof(Component.OnUpdate)),
        Has(type, nameof(Component.OnLateUpdate)),
        Has(type, nameof(Component.OnBeforeDraw))));

    public static int Compare(Component a, Component b)
    {
        // List.Sort isn't stable, so the serial breaks ties: orders 0, -5, 0 with serials 4, 9, 7
        // run as 9, 4, 7.
        int byOrder = Of(a).Order.CompareTo(Of(b).Order);
        return byOrder != 0 ? byOrder : a.Serial.CompareTo(b.Serial);
    }

    /// <summary>
    /// An override, even one inherited from a class in between, moves DeclaringType away from
    /// Component.
    /// </summary>
    private static bool Has(Type type, string step) => type.GetMethod(step, Type.EmptyTypes)!.DeclaringType != typeof(Component);
}

/// <summary>Carries components through creation, switching and destruction.</summary>
internal static class Lifecycle
{
    /// <summary>Components whose nodes were just switched on or off, or that were just put together.</summary>
    public static void ActivityChanged(List<Component> components, bool active)
    {
        if (active)
        {
            components.Sort(ComponentKind.Compare);
            foreach (Component component in components)
            {
                // An earlier component's OnCreate or OnEnable may have destroyed this one or
                // switched its node off.
                if (component.IsDestroyed || !component.Node.ActiveInTree) continue;
                Create(component);
                Refresh(component);
            }
        }
        else
        {
            foreach (Component component in components)
            {
                Refresh(component);
                // Reached even when Refresh had nothing to announce, as for a component already
                // disabled.
                component.Host.Tasks.StopAllOf(component);
            }
        }
    }

    public static void Refresh(Component component)
    {
        bool enabled = component.Created && component.IsRunning;
        if (enabled == component.EnabledInTree) return;
        // Set before the step runs, so that a nested Refresh compares with the new state and
        // doesn't announce it twice.
        component.EnabledInTree = enabled;
        if (enabled) Run(component, static c => c.OnEnable());
        else Run(component, static c => c.OnDisable());
    }

    public static void Run(Component component, Action<Component> step)
    {
        try
        {
            step(component);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, component);
        }
    }

    private static void Create(Component component)
    {
        if (component.Created) return;
        // Set before OnCreate, so that a nested activation can't create it again.
        component.Created = true;
        component.Host.Steps.Add(component);
        Run(component, static c => c.OnCreate());
    }
}
