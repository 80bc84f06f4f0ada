namespace Zonkle.Screens.Dialogs;

/// <summary>Loads the scene anew that it was switched on in.</summary>
public sealed class ResetButton : Component
{
    private string _currentScene = "";

    public override void OnEnable()
    {
        _currentScene = Host.Scenes.CurrentName;
        Node.Require<TouchItem>().Clicked += Clicked;
    }

    public override void OnDisable() => Node.Require<TouchItem>().Clicked -= Clicked;

    private void Clicked() => SharedManagers.levelManager.LoadLevel(_currentScene, false);
}
