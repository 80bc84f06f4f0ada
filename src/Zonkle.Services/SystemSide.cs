using System.Reflection;
using Zonkle.Engine.Logging;

namespace Zonkle.Services;

/// <summary>
/// Classes on the system's side of the game, reached by their names only. On the desktop those are local classes that
/// carry such a name; their methods have the names and arguments that the game calls.
/// </summary>
public static class SystemSide
{
    private const BindingFlags Callable = BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance;

    private static readonly Dictionary<string, Type> Classes = typeof(SystemSide).Assembly.GetTypes()
        .Where(type => type.IsDefined(typeof(SystemClassAttribute)))
        .ToDictionary(type => type.GetCustomAttribute<SystemClassAttribute>()!.Name);

    public static object New(string className) => Activator.CreateInstance(Classes[className])!;

    /// <summary>Calls a static method.</summary>
    public static T Call<T>(string className, string method, params object?[] arguments) => Invoke<T>(Classes[className], null, method, arguments);

    public static T Call<T>(object target, string method, params object?[] arguments) => Invoke<T>(target.GetType(), target, method, arguments);

    /// <summary>
    /// How that side answers: in a later frame, on the main thread, it calls a method of the named object with one
    /// text. Nobody hears it when the object is gone.
    /// </summary>
    public static void Send(EngineHost host, string objectName, string method, string text) => host.Post(() =>
    {
        foreach (Component component in Find(host, objectName)?.Components ?? [])
        {
            if (component.GetType().GetMethod(method, Callable, [typeof(string)]) is not { } receiver) continue;
            receiver.Invoke(component, BindingFlags.DoNotWrapExceptions, null, [text], null);
            return;
        }
        Log.Warning($"Nobody hears {method} at {objectName}.");
    });

    /// <summary>The object that bears a name now.</summary>
    public static Node? Find(EngineHost host, string objectName) => host.Scenes.Survivors.FindBelow(objectName) ?? host.Scenes.Root.FindBelow(objectName);

    private static T Invoke<T>(Type type, object? target, string method, object?[] arguments) =>
        (T)type.InvokeMember(method, Callable | BindingFlags.InvokeMethod | BindingFlags.DoNotWrapExceptions, null, target, arguments)!;
}

/// <summary>The name by which the game calls a local class of the system's side.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SystemClassAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
