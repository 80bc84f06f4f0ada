using System.Collections.Concurrent;
using Zonkle.Game.Platform.Local;

namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>
/// The entries of the platform's closed library, each found by its name when it is first called. On the desktop
/// <see cref="LocalSdk"/> answers them.
/// </summary>
public static class SdkLibrary
{
    private static readonly ConcurrentDictionary<string, Delegate> Entries = new();

    /// <summary>An entry to be called with the library's own forms of values.</summary>
    /// <exception cref="EntryPointNotFoundException">The library has no such entry.</exception>
    public static T Entry<T>(string name) where T : Delegate => (T)Entries.GetOrAdd(name, static name => LocalSdk.Find(name).CreateDelegate<T>());

    /// <summary>
    /// Calls an entry with ordinary values: each takes the library's form for the length of the call. A callback goes
    /// as its handler and its key.
    /// </summary>
    /// <exception cref="EntryPointNotFoundException">The library has no such entry.</exception>
    internal static T Call<T>(string name, params object?[] values)
    {
        object?[] lent = new object?[values.Length];
        int count = 0;
        try
        {
            for (; count < values.Length; count++) lent[count] = MarshalUtility.Lend(values[count]);
            return MarshalUtility.Take<T>(LocalSdk.Call(name, lent));
        }
        finally
        {
            while (count-- > 0) MarshalUtility.TakeBack(values[count], lent[count]);
        }
    }
}
