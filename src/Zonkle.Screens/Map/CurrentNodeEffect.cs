namespace Zonkle.Screens.Map;

/// <summary>The look of the level that is next: its number grows, and its halo breathes.</summary>
public sealed class CurrentNodeEffect : Component
{
    public Node halo = null!;

    /// <summary>Lies over the node's own button, unless that bears a mark.</summary>
    public Node? face;

    [Within(1, 3)] public float numberScale = 1.28f;

    /// <summary>How far the number moves away from a mark, into the room that stars take once the level is won.</summary>
    [Within(0, 1)] public float numberDrop = 0.15f;

    /// <summary>How much the halo grows, and the seconds from breath to breath.</summary>
    [Within(0, 1)] public float breath = 0.07f;
    [Within(0.1, 60)] public float breathTime = 1.8f;

    private MetaMapNode _node = null!;
    private Vector3 _haloScale, _numberPlace;

    public override void OnStart()
    {
        _node = Node.GetAbove<MetaMapNode>()!;
        _haloScale = halo.LocalScale;
        _numberPlace = _node.textMesh.Node.LocalPosition;
        if (MetaMapNodeLook.Of(_node.nodeType) is { HasMark: true } look)
        {
            _node.unlockedButtonUpSprite!.Sprite = look.Pressed;
            if (face is not null) _node.textMesh.Node.LocalPosition = _numberPlace - Vector3.UnitY * numberDrop;
            face?.SetActive(false);
            face = null;
        }
        if (face is not null) _node.textMesh.Node.LocalScale = new Vector3(numberScale);
    }

    public override void OnUpdate()
    {
        halo.LocalScale = _haloScale * (1f + breath * MathF.Sin(MathF.Tau * Clock.Phase(breathTime)));
        if (face is null) return;
        face.LocalScale = _node.face.LocalScale;
        face.LocalPosition = _node.face.LocalPosition with { Z = face.LocalPosition.Z };
    }

    public override void OnDestroy()
    {
        if (_node.Alive() is null) return;
        _node.textMesh.Node.LocalScale = Vector3.One;
        _node.textMesh.Node.LocalPosition = _numberPlace;
    }
}
