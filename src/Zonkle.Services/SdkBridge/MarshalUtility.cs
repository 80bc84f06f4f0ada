using System.Runtime.InteropServices;

namespace Zonkle.Services.SdkBridge;

/// <summary>Who owns the texts that are read from the library's memory.</summary>
public enum MarshalType
{
    /// <summary>The library handed them over: they are freed when read.</summary>
    ReturnValue = 0,

    /// <summary>They stay the library's.</summary>
    CallbackParam = 1,

    OutParam = 2,
}

/// <summary>Texts by name: two arrays of the same length.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct TavrinBridge_Map
{
    public int length;
    public nint keys;
    public nint values;
}

[StructLayout(LayoutKind.Sequential)]
public struct TavrinBridge_Data
{
    public int length;
    public nint bytes;
}

/// <summary>
/// How values cross to the platform's library and back. Texts are UTF-8 with a 0 at the end; a null pointer is no text.
/// Whatever is made for a call is freed after it: the library copies what it wants to keep.
/// </summary>
public static partial class MarshalUtility
{
    // The modules that the library comes in

    public const string CINTERFACE_LIB_NAME = "TavrinCInterface";
    public const string BASE2_LIB_NAME = "TavrinCInterfaceBase2";
    public const string APPLE_LIB_NAME = "TavrinCInterfaceApple";
    public const string SOCIALCONNECTOR_LIB_NAME = "TavrinCInterfaceSocialConnector";
    public const string TRACKING_LIB_NAME = "TavrinCInterfaceTracking2";
    public const string QUORMA_LIB_NAME = "TavrinCInterfaceQuorma";
    public const string FACEBOOK_LIB_NAME = "TavrinCInterfaceFacebook2";
    public const string LINE_LIB_NAME = "TavrinCInterfaceLine";
    public const string TWITTER_LIB_NAME = "TavrinCInterfaceTwitter";
    public const string FRIENDS_LIB_NAME = "TavrinCInterfaceFriends2";
    public const string GOOGLE_LIB_NAME = "TavrinCInterfaceGoogle";
    public const string MESSAGING_LIB_NAME = "TavrinCInterfaceMessaging";
    public const string HALVIX_LIB_NAME = "TavrinCInterfaceHalvix2";
    public const string PLAYEROWNERSHIP_LIB_NAME = "TavrinCInterfacePlayerOwnership";

    // Texts

    /// <summary>A text for the length of a call.</summary>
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

    // Dictionaries

    /// <summary>A missing value becomes the empty text.</summary>
    public static TavrinBridge_Map ConvertDictionaryToMap(IReadOnlyDictionary<string, string?>? dictionary) =>
        dictionary is not { Count: > 0 } ? default : new TavrinBridge_Map
        {
            length = dictionary.Count,
            keys = Copy(dictionary.Keys, dictionary.Count),
            values = Copy(dictionary.Values, dictionary.Count),
        };

    public static void Free(TavrinBridge_Map map)
    {
        FreeTexts(map.keys, map.length);
        FreeTexts(map.values, map.length);
    }

    /// <exception cref="ArgumentException">A key is missing or stands there twice.</exception>
    public static Dictionary<string, string?> ConvertMapToDictionary(TavrinBridge_Map map, MarshalType marshalType)
    {
        var dictionary = new Dictionary<string, string?>(map.length);
        if (map.length == 0) return dictionary;
        string?[] keys = Read(map.keys, map.length, marshalType), values = Read(map.values, map.length, marshalType);
        for (int i = 0; i < map.length; i++) dictionary.Add(keys[i]!, values[i]);
        return dictionary;
    }

    // Arrays, which end with 0

    /// <exception cref="ArgumentException">A text in it is missing.</exception>
    public static nint ConvertArrayToPtr(IReadOnlyCollection<string>? array) =>
        array is not { Count: > 0 } ? 0
        : array.Contains(null) ? throw new ArgumentException("A text is missing.", nameof(array))
        : Copy(array, array.Count);

    public static void FreeArray(nint pointer)
    {
        if (pointer != 0) FreeTexts(pointer, Length(pointer));
    }

    /// <summary>The array itself is always freed. A null pointer gives an empty array.</summary>
    public static string[] ConvertPtrToStringArray(nint pointer, MarshalType marshalType) =>
        pointer == 0 ? [] : [.. Read(pointer, Length(pointer), marshalType).OfType<string>()];

    /// <summary>The objects of an array of handles.</summary>
    public static T[] ConvertPtrToArray<T>(nint pointer, Func<nint, T> factory)
    {
        if (pointer == 0) return [];
        T[] items = [.. Enumerable.Range(0, Length(pointer)).Select(i => factory(Slot(pointer, i)))];
        Marshal.FreeCoTaskMem(pointer);
        return items;
    }

    // Bytes

    public static TavrinBridge_Data ConvertDataToStruct(byte[]? array)
    {
        if (array is not { Length: > 0 }) return default;
        var data = new TavrinBridge_Data { length = array.Length, bytes = Marshal.AllocCoTaskMem(array.Length) };
        Marshal.Copy(array, 0, data.bytes, array.Length);
        return data;
    }

    /// <summary>The library's block stays as it is.</summary>
    public static byte[]? ConvertStructToData(TavrinBridge_Data data)
    {
        if (data.bytes == 0) return null;
        byte[] array = new byte[data.length];
        Marshal.Copy(data.bytes, array, 0, data.length);
        return array;
    }

    private static nint Copy(IEnumerable<string?> texts, int count)
    {
        nint array = Marshal.AllocCoTaskMem((count + 1) * nint.Size);
        int i = 0;
        foreach (string? text in texts) Marshal.WriteIntPtr(array, i++ * nint.Size, Marshal.StringToCoTaskMemUTF8(text ?? ""));
        Marshal.WriteIntPtr(array, i * nint.Size, 0);
        return array;
    }

    private static string?[] Read(nint array, int count, MarshalType marshalType)
    {
        string?[] texts = new string?[count];
        for (int i = 0; i < count; i++) texts[i] = marshalType == MarshalType.CallbackParam ? ReadString(Slot(array, i)) : TakeString(Slot(array, i));
        Marshal.FreeCoTaskMem(array);
        return texts;
    }

    private static void FreeTexts(nint array, int count)
    {
        for (int i = 0; i < count; i++) Marshal.FreeCoTaskMem(Slot(array, i));
        Marshal.FreeCoTaskMem(array);
    }

    private static int Length(nint array)
    {
        int length = 0;
        while (Slot(array, length) != 0) length++;
        return length;
    }

    private static nint Slot(nint array, int index) => Marshal.ReadIntPtr(array, index * nint.Size);
}
