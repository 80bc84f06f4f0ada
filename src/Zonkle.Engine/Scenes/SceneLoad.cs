namespace Zonkle.Engine.Scenes;

/// <summary>A scene on its way in.</summary>
public sealed class SceneLoad(string name)
{
    public string Name { get; } = name;

    public bool IsDone { get; private set; }

    /// <summary>Why the scene could not be loaded; null when it was, or still is on its way.</summary>
    public Exception? Failure { get; private set; }

    internal void Finish(Exception? failure)
    {
        Failure = failure;
        IsDone = true;
    }
}
