using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Input;

/// <summary>The scene's gestures: which touch area takes which touch.</summary>
public sealed class TouchManager : Component;
