namespace Zonkle.Game.Duels;

/// <summary>Another place for its node: in a duel, some of what stands around the board makes room for the second side.</summary>
public sealed class SecondaryTransform : Component
{
    public enum Label { BOSS_BATTLE = 0 }

    public Label label;

    public Node? secondaryTransform;

    /// <summary>Moves the labelled nodes of the scene to their other place.</summary>
    public static void ActivateSecondaryTransforms(EngineHost host, Label label)
    {
        foreach (SecondaryTransform item in host.Scenes.Root.GetAllBelow<SecondaryTransform>())
        {
            if (item.label != label || item.secondaryTransform is not { } place) continue;
            item.Node.Position = place.Position;
            item.Node.Rotation = place.Rotation;
            item.Node.LocalScale = place.LocalScale;
        }
    }
}
