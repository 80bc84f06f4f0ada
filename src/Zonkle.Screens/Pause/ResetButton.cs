/*
 * Notes the current scene's name each time it is enabled, and a click loads the scene noted last.
 * Disabling unsubscribes, so switching it repeatedly doesn't add up handlers.
 */
using Zonkle.Engine.Input;

namespace Zonkle.Screens.Pause;

/// <summary>Reloads the scene in which it was switched on.</summary>
public sealed class ResetButton : Component
{
    private string _currentScene = "";
    private TouchItem _button = null!;

    public override void OnEnable()
    {
        _currentScene = Host.Scenes.CurrentName;
        _button = Node.Require<TouchItem>();
        _button.Clicked += Clicked;
    }

    public override void OnDisable() => _button.Clicked -= Clicked;

    private void Clicked() => SharedManagers.levelManager.LoadLevel(_currentScene, false);
}
