namespace Zonkle.Screens.Map;

/// <summary>What lies above the last open level: clouds over the way ahead, or a celebration once there is none.</summary>
[ExecutionOrder(MapOrder.Manager)]
public sealed class FinalStageFX : Component
{
    public Node[] stageFX = [];
    public Node[] celebrationFX = [];

    /// <summary>Units above the last open level, and the height that counts instead if that level lies lower.</summary>
    public float offsetY;
    public float minimumY;

    public override void OnStart()
    {
        bool celebrates = SharedManagers.levelManager.HasCompletedLastLevel();
        foreach (Node effect in stageFX) effect.SetActive(!celebrates);
        foreach (Node effect in celebrationFX) effect.SetActive(celebrates);
        if (MetaMapManager.instance!.GetLastUnlockedNode() is not { } node) return;
        float level = node.Node.LocalPosition.Y - Node.Parent!.LocalPosition.Y;
        Node.LocalPosition = Node.LocalPosition with { Y = MathF.Max(minimumY, level) + offsetY };
    }
}
