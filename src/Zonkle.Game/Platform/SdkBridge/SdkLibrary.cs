using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using Zonkle.Game.Platform.Local;

namespace Zonkle.Game.Platform.SdkBridge;

/// <summary>
/// The entries of the platform's closed library, each found by its name when it is first called. On the desktop the
/// static methods of <see cref="LocalSdk"/> are those entries.
/// </summary>
public static class SdkLibrary
{
    private static readonly ConcurrentDictionary<string, Delegate> Entries = new();

    /// <exception cref="EntryPointNotFoundException">The library has no such entry.</exception>
    public static T Entry<T>(string name) where T : Delegate => (T)Entries.GetOrAdd(name, Find<T>);

    private static Delegate Find<T>(string name) where T : Delegate
    {
        if (typeof(LocalSdk).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic) is { } method) return method.CreateDelegate<T>();
        return LocalSdk.WithoutAnswer.Contains(name) ? AnswerNothing<T>()
            : throw new EntryPointNotFoundException($"The platform's library has no entry {name}.");
    }

    /// <summary>Does nothing, and gives what its type has for nothing: 0, false, no text, no error.</summary>
    private static T AnswerNothing<T>() where T : Delegate
    {
        MethodInfo shape = typeof(T).GetMethod("Invoke")!;
        return Expression.Lambda<T>(Expression.Default(shape.ReturnType), shape.GetParameters().Select(parameter => Expression.Parameter(parameter.ParameterType))).Compile();
    }
}
