using System.Runtime.InteropServices;
using Zonkle.Engine.Json;

namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>How values cross to the platform's library and back. Texts are UTF-8 with a 0 at the end; a null pointer is no text.</summary>
internal static class MarshalUtility
{
    /// <summary>A text for the length of a call: the library copies what it wants to keep.</summary>
    public readonly ref struct LentText(string? text)
    {
        public nint Pointer { get; } = Marshal.StringToCoTaskMemUTF8(text);

        public void Dispose() => Marshal.FreeCoTaskMem(Pointer);
    }

    /// <summary>Reads a text that stays the library's.</summary>
    public static string? ReadString(nint pointer) => Marshal.PtrToStringUTF8(pointer);

    /// <summary>Reads a text that the library handed over, and frees it.</summary>
    public static string? TakeString(nint pointer)
    {
        string? text = ReadString(pointer);
        Marshal.FreeCoTaskMem(pointer);
        return text;
    }

    /// <summary>The objects of an array of handles that ends with 0. The array is freed; none at all is an empty one.</summary>
    public static T[] ConvertPtrToArray<T>(nint pointer, Func<nint, T> factory)
    {
        if (pointer == 0) return [];
        var items = new List<T>();
        for (int i = 0; Marshal.ReadIntPtr(pointer, i * nint.Size) is var handle && handle != 0; i++) items.Add(factory(handle));
        Marshal.FreeCoTaskMem(pointer);
        return [.. items];
    }

    /// <summary>Texts, lists and dictionaries of a JSON object. All other values become their text.</summary>
    public static Dictionary<string, object?> ConvertJsonToDictionary(JsonMap? json) =>
        json?.ToDictionary(member => member.Key, member => ConvertJsonToObject(member.Value)) ?? [];

    private static object? ConvertJsonToObject(object? value) => value switch
    {
        JsonMap map => ConvertJsonToDictionary(map),
        List<object?> list => list.ConvertAll(ConvertJsonToObject),
        _ => JsonText.ValueText(value),
    };
}
