using Zonkle.Engine.Logging;

namespace Zonkle.Engine;

/// <summary>
/// The one way to raise an event: everybody hears it, in the order in which they subscribed, whatever the others do. A
/// handler that fails is logged, so that a listener can never end a level. Handlers may subscribe, unsubscribe and
/// raise other events; changes count from the next time on.
/// </summary>
public static class Events
{
    public static void Raise(this Action? handlers)
    {
        foreach (Action handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler.Target);
            }
        }
    }

    public static void Raise<T>(this Action<T>? handlers, T value)
    {
        foreach (Action<T> handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(value);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler.Target);
            }
        }
    }

    public static void Raise<T1, T2>(this Action<T1, T2>? handlers, T1 first, T2 second)
    {
        foreach (Action<T1, T2> handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(first, second);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler.Target);
            }
        }
    }

    public static void Raise<T1, T2, T3>(this Action<T1, T2, T3>? handlers, T1 first, T2 second, T3 third)
    {
        foreach (Action<T1, T2, T3> handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(first, second, third);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler.Target);
            }
        }
    }

    /// <summary>Asks everybody, even after a no. A handler that fails has no say.</summary>
    public static bool DoAllAgree(this Func<bool>? handlers)
    {
        bool agree = true;
        foreach (Func<bool> handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                agree &= handler();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, handler.Target);
            }
        }
        return agree;
    }
}
