using System.Reflection;
using System.Runtime.CompilerServices;
using Zonkle.Game;
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Screens;

namespace Zonkle.Desktop;

/// <summary>
/// Compiles the game's methods on a thread of its own while the player looks at the first screens. Each would be compiled
/// when it is first called, and that shows in mid-play: the beginning of the first finale took 10 ms longer.
/// </summary>
internal static class EarlyCompiler
{
    private const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    public static void Start() => new Thread(Run) { IsBackground = true, Priority = ThreadPriority.Lowest }.Start();

    private static void Run()
    {
        foreach (Type part in (ReadOnlySpan<Type>)[typeof(SharedManagers), typeof(GameManagers), typeof(LiveManagers), typeof(GameProgram)])
            foreach (Type type in part.Assembly.GetTypes().Where(static type => !type.ContainsGenericParameters))
                foreach (MethodBase method in type.GetMembers(All).OfType<MethodBase>())
                    if (!method.IsAbstract && !method.ContainsGenericParameters) RuntimeHelpers.PrepareMethod(method.MethodHandle);
    }
}
