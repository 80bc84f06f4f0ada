using System.Collections.Concurrent;
using System.Reflection;
using Zonkle.Game.Platform.Local;

namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>
/// The entries of the platform's closed library, each found by its name when it is first called. On the desktop the
/// static methods of <see cref="LocalSdk"/> are those entries.
/// </summary>
internal static class SdkLibrary
{
    private static readonly ConcurrentDictionary<string, Delegate> Entries = new();

    /// <exception cref="EntryPointNotFoundException">The library has no such entry.</exception>
    public static T Entry<T>(string name) where T : Delegate => (T)Entries.GetOrAdd(name, static name =>
        typeof(LocalSdk).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic) is { } method ? method.CreateDelegate<T>()
        : throw new EntryPointNotFoundException($"The platform's library has no entry {name}."));
}
