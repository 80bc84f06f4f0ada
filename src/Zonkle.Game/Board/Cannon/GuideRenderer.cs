using Zonkle.Engine.Particles;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation.Meshes;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Cannon;

/// <summary>
/// Draws the aiming guide: a row of dashes that creep along the path, or the ribbon of a Master's power. This file
/// decides which, and draws the dashes.
/// </summary>
public sealed partial class GuideRenderer : Component
{
    // A shorter dash would look like a splinter.
    private const float ShortestDashSquared = 0.01f;

    // Settings

    /// <summary>Depth at which guides are drawn.</summary>
    public float guideRectZCoordinate = 0.2f;

    /// <summary>Width and length of a dash and the gap to the next, in world units.</summary>
    [Within(0.01, 5)]
    public float guideRectWidth = 0.2f;

    [Within(0.01, 5)]
    public float guideRectHeight = 0.2f;

    [Within(0, 5)]
    public float guideRectSeparation = 0.1f;

    /// <summary>How far the dashes creep each frame, in world units.</summary>
    public float motionSpeed = 0.01f;

    /// <summary>Dashes blend from one colour to the other over this length of the path.</summary>
    public Color guideStartColor = Color.White;
    public Color guideEndColor = Color.White;

    [Within(0.01, 1000)]
    public float guideDistanceToEndColor = 10f;

    public Material material = new();

    // State

    private static readonly Mesh SquareMesh = CreateSquare();
    private readonly Mesh _secondaryGuideMesh = new() { Name = "secondaryGuideMesh" };
    private RectangleParams[] _rectangles = new RectangleParams[128];
    private int _rectangleCount;
    private Painter _painter = null!;

    private bool _isSlideEffectWanted;
    private bool _isSuperGuideActive;

    public override void OnCreate() => _painter = Host.Service<Painter>();

    /// <summary>Called each frame by the cannon: draws the guides of the powers at work, or dashes without one.</summary>
    public void DrawGuideForPath(in GuidePath path)
    {
        bool isEmpty = path.Points.Count == 0;
        SuperGuide? superGuide = isEmpty ? null : ShownSuperGuide;
        MasterPower? power = isEmpty ? null : CustomGuidePower;
        _isSlideEffectWanted = false;
        superGuide?.DrawGuide(this, path, false);
        power?.DrawGuide(this, path, superGuide is not null);
        if (!isEmpty && superGuide is null && power is null) DrawNormalGuide(path.Points, path.Offset);

        ShowSlideEffect(_isSlideEffectWanted);
        if (superGuide is not null == _isSuperGuideActive) return;
        _isSuperGuideActive = superGuide is not null;
        Managers.soundManager.SuperGuideActive(_isSuperGuideActive);
    }

    /// <summary>Of two long guides at work, that of the current Master.</summary>
    private static SuperGuide? ShownSuperGuide =>
        Managers.masterPowersManager.superGuide is { } guide ? Managers.masterPowersManager.currentMasterPower is SuperGuide current && current.IsActive() ? current : guide : null;

    /// <summary>The current power, if it is active and brings a guide of its own.</summary>
    private static MasterPower? CustomGuidePower =>
        !Managers.bossBattleManager.isBossControllingShooter && Managers.masterPowersManager.currentMasterPower is { useCustomGuide: true } power
        && power is not SuperGuide && Managers.masterPowersManager.IsActive(power.masterPowerID)
            ? power
            : null;

    private void ShowSlideEffect(bool isShown)
    {
        if (_slideGuideEffect.Alive() is not { } effect || isShown == effect.ActiveSelf) return;
        if (!isShown) effect.GetBelow<ParticleSystem>(includeInactive: true)?.Clear();
        effect.SetActive(isShown);
        Managers.soundManager.OrvikSlideGuide(isShown);
    }

    /// <summary>The everyday guide. The offset says where the dashes begin: as it falls, they creep onwards.</summary>
    public void DrawNormalGuide(List<DromVector2> simulationPath, float offset)
    {
        _rectangleCount = 0;
        float period = guideRectHeight + guideRectSeparation;
        offset -= period * MathF.Floor(offset / period);
        if (offset <= 0f) offset += period;

        Vector2 previous = ToVector(simulationPath[0]);
        Vector2 dashStart = default;
        bool inDash = false;
        float walked = 0f;
        foreach (DromVector2 point in simulationPath)
        {
            Vector2 current = ToVector(point);
            Vector2 step = current - previous;
            float length = step.Length();
            offset += length;
            walked += length;
            // A ball that has fallen for a while passes more than one dash in a step.
            while (offset >= (inDash ? guideRectHeight : guideRectSeparation))
            {
                offset -= inDash ? guideRectHeight : guideRectSeparation;
                Vector2 place = length == 0f ? current : current - step * (offset / length);
                if (inDash) AddPartOfGuide(dashStart, place, guideRectWidth, ColorAt(walked));
                else dashStart = place;
                inDash = !inDash;
            }
            previous = current;
        }
        if (inDash) AddPartOfGuide(dashStart, previous, guideRectWidth, ColorAt(walked));

        MeshUtil.CreateMeshFromRectangles(SquareMesh, _rectangles.AsSpan(0, _rectangleCount), _secondaryGuideMesh);
        _painter.DrawMesh(_secondaryGuideMesh, Matrix4x4.CreateTranslation(0f, 0f, guideRectZCoordinate), material, Node.Layer, Color.White);
    }

    private void AddPartOfGuide(Vector2 start, Vector2 end, float width, Color color)
    {
        Vector2 way = end - start;
        float lengthSquared = way.LengthSquared();
        if (!(lengthSquared >= ShortestDashSquared) || !float.IsFinite(lengthSquared)) return;
        if (_rectangleCount == _rectangles.Length) Array.Resize(ref _rectangles, _rectangles.Length * 2);
        Vector2 side = new Vector2(way.Y, -way.X) * (width / MathF.Sqrt(lengthSquared));
        Vector2 middle = (start + end) * 0.5f;
        _rectangles[_rectangleCount++] = new RectangleParams(color, new Matrix4x4(
            side.X, side.Y, 0f, 0f,
            way.X, way.Y, 0f, 0f,
            0f, 0f, 1f, 0f,
            middle.X, middle.Y, 0f, 1f));
    }

    private Color ColorAt(float walked) => Color.Lerp(guideStartColor, guideEndColor, Math.Clamp(walked / guideDistanceToEndColor, 0f, 1f));

    private static Vector2 ToVector(DromVector2 point) => new(point.x, point.y);

    private static Mesh CreateSquare()
    {
        var mesh = new Mesh { Name = "square" };
        mesh.SetSize(4, 0);
        ReadOnlySpan<Vector2> corners = [Vector2.Zero, Vector2.One, Vector2.UnitX, Vector2.UnitY];
        for (int i = 0; i < 4; i++)
        {
            mesh.Vertices[i] = new Vector3(corners[i] - new Vector2(0.5f), 0f);
            mesh.TextureCoordinates[i] = corners[i];
        }
        return mesh;
    }
}
