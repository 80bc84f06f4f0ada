namespace Zonkle.Game.Board.Balls;

/// <summary>The splash that says a stuck ball was given back.</summary>
public sealed class BallReturnedPrompt : Component
{
    public void Activate(Vector3 position) { }
}
