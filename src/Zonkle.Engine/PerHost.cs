using System.Runtime.CompilerServices;

namespace Zonkle.Engine;

/// <summary>
/// What code reaches through a static though each running host has its own, so that two games in one process know
/// nothing of each other: <c>private static readonly PerHost&lt;int&gt; count = new();</c>
/// </summary>
/// <param name="make">Makes a host's first value when it is first asked for; without it that is the type's default.</param>
public sealed class PerHost<T>(Func<EngineHost, T>? make = null)
{
    private readonly int _place = EngineHost.TakePlace();

    /// <summary>The value of the host that runs now.</summary>
    public ref T Value
    {
        get
        {
            EngineHost host = EngineHost.Current;
            if (host.ValueAt(_place) is not StrongBox<T> box) host.SetValueAt(_place, box = new StrongBox<T>(make is null ? default! : make(host)));
            return ref box.Value!;
        }
    }
}
