/*
 * Turns arguments into the forms that a call to the library takes, and answers back into ordinary
 * values. Lend runs before the call, and TakeBack after it with the same value and what Lend
 * returned. The two switches must stay in step: a case that allocates or holds something in one
 * needs its release in the other.
 */
using System.Runtime.InteropServices;

namespace Zonkle.Services.SdkBridge;

/// <summary>The forms that values take for one call.</summary>
public static partial class MarshalUtility
{
    /// <exception cref="ObjectDisposedException">An object that was released already.</exception>
    internal static object? Lend(object? value)
    {
        switch (value)
        {
            case string text: return Marshal.StringToCoTaskMemUTF8(text);
            case bool isTrue: return isTrue ? 1 : 0;
            case Enum: return Convert.ToInt32(value);
            case byte[] bytes: return ConvertDataToStruct(bytes);
            case IReadOnlyDictionary<string, string?> dictionary: return ConvertDictionaryToMap(dictionary);
            case IReadOnlyCollection<string> texts: return ConvertArrayToPtr(texts);
            case OwningHandle item:
                // The added reference keeps the handle from being released during the call;
                // TakeBack drops it, once for each Lend.
                bool isHeld = false;
                item.DangerousAddRef(ref isHeld);
                return item.DangerousGetHandle();
            default: return value;
        }
    }

    /// <summary>Frees what <see cref="Lend"/> made of a value.</summary>
    internal static void TakeBack(object? value, object? lent)
    {
        // Null, numbers, bools and enums match no case, since Lend allocated nothing for them.
        switch (value)
        {
            case string: Marshal.FreeCoTaskMem((nint)lent!); break;
            case byte[]: Marshal.FreeCoTaskMem(((TavrinBridge_Data)lent!).bytes); break;
            case IReadOnlyDictionary<string, string?>: Free((TavrinBridge_Map)lent!); break;
            case IReadOnlyCollection<string>: FreeArray((nint)lent!); break;
            case OwningHandle item: item.DangerousRelease(); break;
        }
    }

    /// <summary>Makes an ordinary value of an answer, whose texts and objects the library hands over.</summary>
    internal static T Take<T>(object? answer)
    {
        Type type = typeof(T);
        // The requested type decides, not the answer. A subclass of OwningHandle needs a public
        // constructor that takes one nint.
        object? value =
            type == typeof(string) ? TakeString(Given<nint>(answer))
            : type == typeof(string[]) ? ConvertPtrToStringArray(Given<nint>(answer), MarshalType.ReturnValue)
            : type == typeof(Dictionary<string, string?>) ? ConvertMapToDictionary(Given<TavrinBridge_Map>(answer), MarshalType.ReturnValue)
            : type == typeof(byte[]) ? ConvertStructToData(Given<TavrinBridge_Data>(answer))
            : type.IsSubclassOf(typeof(OwningHandle)) ? Activator.CreateInstance(type, Given<nint>(answer))
            : type.IsEnum ? Enum.ToObject(type, Given<int>(answer))
            : answer ?? default(T);
        return (T)value!;
    }

    /// <summary>
    /// A null answer counts as zero, so a string becomes null and a string[] empty. The unboxing is
    /// exact: a boxed long read as int throws.
    /// </summary>
    private static TForm Given<TForm>(object? answer) where TForm : struct => answer is null ? default : (TForm)answer;
}
