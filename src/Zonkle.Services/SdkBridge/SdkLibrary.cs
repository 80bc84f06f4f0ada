using Zonkle.Services.Local;

namespace Zonkle.Services.SdkBridge;

/// <summary>
/// The way to the platform's closed library, whose entries are found by their names. On the desktop
/// <see cref="LocalSdk"/> answers them.
/// </summary>
public static class SdkLibrary
{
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
