namespace Zonkle.Physics;

/// <summary>Where the library's messages go: the game subscribes its own log.</summary>
public static class PhysLog
{
    public static event Action<string>? Warning;

    public static event Action<string>? Error;

    internal static void Warn(string message) => Warning?.Invoke(message);

    internal static void Fail(string message) => Error?.Invoke(message);
}
