using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Input;

/// <summary>A scene's view of the fingers on the screen.</summary>
public sealed class TouchManager : Component
{
    private InputState _input = null!;

    public IReadOnlyList<Pointer> ActivePointers => _input.ActivePointers;

    public int TouchCount => _input.TouchCount;

    public override void OnCreate() => _input = Host.Service<InputState>();
}
