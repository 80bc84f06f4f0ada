namespace Zonkle.Game.Presentation;

/// <summary>
/// Belongs on a child that holds the pictures of something that fixed steps move: it draws them evenly between the
/// steps, which are fewer than the frames. The rules only ever look at the place of the node above. Components that
/// leave a trail behind the pictures must come after it.
/// </summary>
public sealed class StepSmoother : Component
{
    /// <summary>Whatever gets farther in one step, in world units, has jumped.</summary>
    private const float LongestStep = 2f;

    private Vector2 _before;
    private Vector2 _now;

    public override void OnEnable() => _before = _now = Place;

    public override void OnFixedUpdate()
    {
        _before = _now;
        _now = Place;
    }

    public override void OnLateUpdate()
    {
        // What was moved outside of the steps is drawn where it stands, and the next step starts from there.
        if (Place != _now) _before = _now = Place;
        bool isStepped = _before != _now && Vector2.DistanceSquared(_before, _now) < LongestStep * LongestStep;
        if (isStepped) Node.Position = new Vector3(Vector2.Lerp(_before, _now, Clock.StepProgress), Node.Parent!.Position.Z);
        else if (Node.LocalPosition != Vector3.Zero) Node.LocalPosition = Vector3.Zero;
    }

    private Vector2 Place
    {
        get
        {
            Vector3 position = Node.Parent!.Position;
            return new Vector2(position.X, position.Y);
        }
    }
}
