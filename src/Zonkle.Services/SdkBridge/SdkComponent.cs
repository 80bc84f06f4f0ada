namespace Zonkle.Services.SdkBridge;

/// <summary>A part of the library that has no object of its own: any instance is as good as another.</summary>
public abstract class SdkComponent<TSelf> where TSelf : SdkComponent<TSelf>, new()
{
    /// <summary>What the names of its entries begin with.</summary>
    private static readonly string Prefix = typeof(TSelf).Name + "_";

    public static TSelf GetComponent() => new();

    internal static T Ask<T>(string operation, params object?[] values) => SdkLibrary.Call<T>(Prefix + operation, values);

    internal static void Tell(string operation, params object?[] values) => SdkLibrary.Call<object?>(Prefix + operation, values);
}
