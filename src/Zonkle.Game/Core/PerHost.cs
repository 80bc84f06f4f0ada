using System.Runtime.CompilerServices;

namespace Zonkle.Game.Core;

/// <summary>What the game reaches through a static but each running host has for itself.</summary>
public sealed class PerHost<T>(Func<EngineHost, T> make) where T : class
{
    private readonly ConditionalWeakTable<EngineHost, T> values = [];

    public T Value
    {
        get => values.GetValue(EngineHost.Current, key => make(key));
        set => values.AddOrUpdate(EngineHost.Current, value);
    }
}
