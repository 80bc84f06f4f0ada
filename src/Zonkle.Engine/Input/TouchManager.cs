using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Input;

/// <summary>A scene's view of the fingers on the screen.</summary>
public sealed class TouchManager : Component
{
    private InputState input = null!;

    public IReadOnlyList<Pointer> ActivePointers => input.ActivePointers;

    public int TouchCount => input.TouchCount;

    public override void OnCreate() => input = Host.Service<InputState>();
}
