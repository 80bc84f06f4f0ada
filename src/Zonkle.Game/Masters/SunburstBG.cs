using Zonkle.Game.Presentation.Meshes;

namespace Zonkle.Game.Masters;

/// <summary>The light behind a ball that waits for the tap. Around it runs a ring that turns as the ball moves.</summary>
public sealed class SunburstBG : Component
{
    private const int RingQuads = 48;

    private Material? _material;

    // Settings

    /// <summary>Whether there is a ring.</summary>
    public bool dynamicBackground;

    /// <summary>Carries the ring's mesh.</summary>
    public Node? ring;

    [Within(0.1, 10)] public float radius = 2f;
    [Within(0.05, 10)] public float thickness = 0.5f;

    /// <summary>Pictures of its texture around the ring.</summary>
    [Within(1, 50)] public float textureRepeats = 3f;

    /// <summary>By how much of its size the texture moves for each unit of the ball's way.</summary>
    public Vector2 shaderOffsetFactor = new(0.3f, 0.3f);
    public float yOffset = -0.7f;

    public override void OnCreate()
    {
        if (!dynamicBackground || ring is null) return;
        float scale = ring.WorldScale.X;
        MeshUtil.ReplaceMesh(ring, MeshUtil.CreateCircularCurveMesh(
            MathF.Tau, 0f, ring.Position, radius * scale, thickness * scale, ring, RingQuads, Vector2.Zero, new Vector2(textureRepeats, 1f)));
        _material = ring.Require<MeshRenderer>().Material;
    }

    public void UpdatePosition(Vector3 ball)
    {
        Node.Position = ball with { Z = Node.Position.Z };
        if (_material is not null) _material.TextureOffset = shaderOffsetFactor * new Vector2(ball.X, ball.Y + yOffset);
    }
}
