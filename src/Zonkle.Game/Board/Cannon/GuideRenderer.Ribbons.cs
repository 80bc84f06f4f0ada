/*
 * Builds the ribbons of Masters' powers from the path that the cannon simulated, and draws them.
 * The methods for the single powers choose points, material and depth; DrawMeshGuide then turns a
 * stretch of a path into a mesh for the painter, while the shotgun's fan is built from two paths.
 * The sonic line also outlives its shot: ActivateSonicBallShot starts a countdown, during which
 * OnUpdate redraws the stored paths ever fainter. Meshes are refilled rather than created anew, so
 * guides shown together need separate ones.
 */
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation.Meshes;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Cannon;

/// <summary>The guides of Masters' powers: textured ribbons along the path.</summary>
public sealed partial class GuideRenderer
{
    /// <summary>
    /// Goes to the mesh builder as fadeEndVertices; the other ribbons pass 0.
    /// </summary>
    private const int SuperGuideFade = 5;

    // Settings

    /// <summary>A ribbon that lies over another guide is this much nearer.</summary>
    public float secondaryGuideZOffset = -0.05f;

    /// <summary>Shown while the long guide slides along bricks.</summary>
    public Template? masterPowerEffectPrefab;

    // State

    private readonly Mesh _masterPowerGuideMesh = new() { Name = "masterPowerGuideMesh" };
    /// <summary>
    /// The reflected way has its own mesh because the way to the contact fills another one in the
    /// same call.
    /// </summary>
    private readonly Mesh _reflectedSonicMesh = new() { Name = "reflectedSonicMesh" };
    /// <summary>
    /// Both sonic paths are kept between frames, as OnUpdate draws them again after the shot, when
    /// no new ones are made.
    /// </summary>
    private readonly List<DromVector2> _sonicPath = [];
    private readonly List<DromVector2> _reflectedSonicPath = [];
    private PathMeshCreationParams _meshParams;
    private Node? _slideGuideEffect;
    private double _sonicGuideEndTime;
    private float _sonicGuideDuration;
    /// <summary>
    /// Set only while the line of a shot fades. Meanwhile it also keeps DrawSonicWaveGuide from
    /// overwriting the stored paths.
    /// </summary>
    private GuideParams? _sonicBallShotLook;

    public override void OnUpdate()
    {
        float left = (float)(_sonicGuideEndTime - Clock.Time);
        // Clearing the look before it is drawn also means that a duration of 0 never reaches the
        // division below.
        if (left <= 0f) _sonicBallShotLook = null;
        // The opacity falls evenly: with 1 of 4 seconds left it is 0.25.
        if (_sonicBallShotLook is { } look) DrawSonicPath(look, useSecondaryMesh: false, left / _sonicGuideDuration);
    }

    /// <summary>After its shot the scream's line fades for some seconds.</summary>
    public void ActivateSonicBallShot(GuideParams look, float duration)
    {
        _sonicGuideEndTime = Clock.Time + duration;
        _sonicGuideDuration = duration;
        _sonicBallShotLook = look;
    }

    /// <summary>The guide of a power that ends where the ball first touches something.</summary>
    public void DrawRibbonToFirstContact(GuideParams look, in GuidePath path, bool useSecondaryMesh) =>
        DrawMeshGuide(look, path.Points, 0, path.FirstContactIndex, guideRectZCoordinate, useSecondaryMesh);

    /// <summary>The long guide.</summary>
    public void DrawSuperGuide(GuideParams look, in GuidePath path)
    {
        // DrawGuideForPath resets this before the powers draw and reads it afterwards to show or
        // hide the effect.
        _isSlideEffectWanted = path.HasSlide;
        if (path.HasSlide && _slideGuideEffect.Alive() is null && masterPowerEffectPrefab is not null)
        {
            _slideGuideEffect = masterPowerEffectPrefab.Instantiate(Node);
            _slideGuideEffect.Position = Vector3.Zero;
            // It starts hidden, because ShowSlideEffect starts the sound only when the effect's
            // active state changes.
            _slideGuideEffect.SetActive(false);
        }
        DrawSuperRibbon(look, path, guideRectZCoordinate);
    }

    /// <summary>Two layers of the same ribbon.</summary>
    public void DrawGoodGrimbulSuperGuide(GoodEvilSuperGuide power, in GuidePath path)
    {
        // This call fills the shared mesh, which the front layer then reuses, so the order
        // matters. A larger Z is further away, and the 0.001 puts this layer just behind the front
        // one.
        DrawSuperRibbon(power.customGuideParams, path, power.guideZCoordinate + 0.001f);
        if (power.frontGuideMaterial is { } front) DrawMesh(_masterPowerGuideMesh, power.guideZCoordinate, front);
    }

    /// <summary>
    /// While the ball slides, only the slide material counts: if it is null, no ribbon is drawn,
    /// even with a normal material set.
    /// </summary>
    private void DrawSuperRibbon(GuideParams look, in GuidePath path, float z) =>
        DrawMeshGuide(look, path.HasSlide ? look.slideGuideMaterial : look.guideMaterial, path.Points, 0, path.Points.Count - 2, z, _masterPowerGuideMesh, SuperGuideFade, flown: path.Flown);

    /// <summary>From the muzzle to the first contact and on to the bucket's microphone.</summary>
    public void DrawSonicWaveGuide(SonicScream scream, in GuidePath path, bool useSecondaryMesh)
    {
        // During the fade the line stays where the shot left it, even if the cannon turns or the
        // bucket moves on.
        if (_sonicBallShotLook is not null || Managers.objectRegistry.bucket.Alive() is not { } bucket) return;
        Vector3 microphone = scream.MicrophonePlace(bucket);
        var target = new DromVector2(microphone.X, microphone.Y);
        float spacing = MathF.Min(scream.customGuideParams.guideHeight, 1f);
        // The path must have a point here; DrawGuideForPath calls on the powers only when it has.
        // Without a contact, the path's last point takes the contact's place.
        DromVector2 muzzle = path.Points[0];
        DromVector2 contact = path.Points[path.FirstContactIndex];
        SetSonicPath(_sonicPath, muzzle, contact, spacing);
        // A ribbon ends one point before its path, and this one is to reach the contact.
        _sonicPath.Add(contact + (contact - muzzle) * 0.05f);
        // This way starts at the contact itself, not at the extra point beyond it.
        SetSonicPath(_reflectedSonicPath, contact, target, spacing);
        DrawSonicPath(scream.customGuideParams, useSecondaryMesh);
    }

    private static void SetSonicPath(List<DromVector2> path, DromVector2 first, DromVector2 last, float pointSpacing)
    {
        path.Clear();
        path.Add(first);
        AddExtraSonicPoints(path, first, last, pointSpacing);
        path.Add(last);
    }

    /// <summary>Points between two others, so that the texture doesn't stretch.</summary>
    private static void AddExtraSonicPoints(List<DromVector2> path, DromVector2 first, DromVector2 last, float pointSpacing)
    {
        DromVector2 way = last - first;
        // The count stays a fraction, so that points lie exactly one spacing apart and only the
        // last gap is shorter. For a way of 2.5 and a spacing of 1, points come at 1 and 2 units.
        // Equal ends give a count of 0 and no points between.
        float count = way.Magnitude() / pointSpacing;
        for (int i = 1; i < count; i++) path.Add(first + way * (i / count));
    }

    /// <summary>Each way of the waves is a ribbon of its own: laid round the corner, they would swell, shrink or tear there.</summary>
    private void DrawSonicPath(GuideParams look, bool useSecondaryMesh, float alpha = 1f)
    {
        // The secondary mesh is used when a super guide has already filled the other one in this
        // frame; the offset lays this ribbon over it.
        float z = useSecondaryMesh ? guideRectZCoordinate + secondaryGuideZOffset : guideRectZCoordinate;
        DrawMeshGuide(look, look.guideMaterial, _sonicPath, 0, _sonicPath.Count - 1, z, useSecondaryMesh ? _secondaryGuideMesh : _masterPowerGuideMesh, 0, alpha);
        DrawMeshGuide(look, look.guideMaterial, _reflectedSonicPath, 0, _reflectedSonicPath.Count - 1, z, _reflectedSonicMesh, 0, alpha);
    }

    /// <summary>The fan between the outer balls of the shotgun.</summary>
    public void DrawShotgunGuide(Shotgun shotgun)
    {
        shotgun.GetGuideSimulationPaths(out List<DromVector2>? left, out List<DromVector2>? right);
        // The fan needs both edges, each with at least three points; otherwise nothing is drawn in
        // this frame.
        if (left is not { Count: > 2 } || right is not { Count: > 2 } || shotgun.customGuideParams.guideMaterial is not { } look) return;
        Mesh mesh = MeshUtil.CreateMeshFromTwoPaths(
            left, right, shotgun.guideStartColor, shotgun.guideEndColor,
            shotgun.guideUvTopLeft, shotgun.guideUvTopRight, shotgun.guideUvBottomLeft, shotgun.guideUvBottomRight,
            shotgun.customGuideParams.guideWidth / 2f, shotgun.guideLength, _masterPowerGuideMesh);
        DrawMesh(mesh, shotgun.guideZCoordinate, look);
    }

    private void DrawMeshGuide(GuideParams look, List<DromVector2> path, int startIndex, int stopIndex, float z, bool useSecondaryMesh) =>
        DrawMeshGuide(look, look.guideMaterial, path, startIndex, stopIndex,
            useSecondaryMesh ? z + secondaryGuideZOffset : z, useSecondaryMesh ? _secondaryGuideMesh : _masterPowerGuideMesh, 0);

    private void DrawMeshGuide(GuideParams look, Material? material, List<DromVector2> path, int startIndex, int stopIndex, float z, Mesh mesh, int fadeEndVertices, float alpha = 1f, float flown = 0f)
    {
        // A ribbon needs a direction, thus two points. A missing material simply means no ribbon.
        if (path.Count < 2 || material is null) return;
        // The parameters are shared by the ribbons, so each value set here must be set on every
        // call, or the previous ribbon's would remain.
        _meshParams.path = path;
        _meshParams.startIndex = startIndex;
        _meshParams.stopIndex = stopIndex;
        _meshParams.width = look.guideWidth;
        _meshParams.height = look.guideHeight;
        // The first part scrolls the texture: a speed of 2 gives a period of 0.5. The second makes
        // up for the path's start moving along with the ball: after 3 units flown, a height of 2
        // shifts the texture by 1.5 repeats.
        _meshParams.initialYTextureOffset = Clock.Phase(1f / look.guideSpeed) + flown / look.guideHeight;
        _meshParams.fadeEndVertices = fadeEndVertices;
        DrawMesh(MeshUtil.CreateMeshFromPath(_meshParams, mesh), z, material, alpha);
    }

    /// <summary>
    /// Only the depth is translated, as the points already have their board coordinates. The
    /// opacity goes into the tint of this one draw, so the material, which others may share, keeps
    /// its own.
    /// </summary>
    private void DrawMesh(Mesh mesh, float z, Material look, float alpha = 1f) =>
        _painter.DrawMesh(mesh, Matrix4x4.CreateTranslation(0f, 0f, z), look, Node.Layer, look.Tint.Faded(alpha));
}
