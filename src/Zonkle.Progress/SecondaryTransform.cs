namespace Zonkle.Progress;

/// <summary>Names another place for its node, which <see cref="BehaviourExtensions.ActivateSecondaryTransforms"/> moves it to.</summary>
public sealed class SecondaryTransform : Component
{
    public enum Label { BOSS_BATTLE = 0 }

    public Label label;

    public Node? secondaryTransform;
}
