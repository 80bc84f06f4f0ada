namespace Zonkle.Game.Presentation;

/// <summary>One floating text.</summary>
public sealed class GameTextController : Component
{
    public float initialScale = 1f;
    public Node? followTransform;

    public void SetPositionTween(Vector3 startPosition, Vector3 endPosition, float speed) { }

    public void SetScaleTween(float startScale, float endScale, float speed) { }

    public void SetFadeOut(float duration) { }

    public void Deactivate() { }
}
