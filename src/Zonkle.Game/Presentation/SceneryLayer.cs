namespace Zonkle.Game.Presentation;

/// <summary>
/// A layer of the scenery above it. It follows a camera that moves sideways a little, as if it were far away, and can
/// sway by itself.
/// </summary>
public sealed class SceneryLayer : Component
{
    /// <summary>The ends of the sprites' names: the picture behind the board, and those at its sides, which only wider windows show.</summary>
    private static readonly string[] Pieces = ["", "-left", "-right"];

    /// <summary>The board's width, where the right side begins.</summary>
    private const float BoardWidth = 11.25f;

    private readonly List<Node> _pieces = [];
    private Scenery _scenery = null!;
    private Vector3 _place;
    private float _stretch = 1f;
    private bool _showsSides = true;

    /// <summary>Whether the window shows more than the board and its posts.</summary>
    private bool IsWide => Host.Display.Width > Host.Display.Height * CameraFXManager.DefaultAspectRatio;

    // Settings

    /// <summary>Its part of the sprites' names.</summary>
    public string layer = "";

    public int queue;

    /// <summary>The share of the camera's way. The pictures are painted for 0.2 at most: beyond that one layer would show the other's edge.</summary>
    [Within(0, 0.2)]
    public float distance;

    /// <summary>How far it sways to either side, and in how many seconds there and back.</summary>
    public Vector2 sway;

    [Within(0.1, 100)]
    public float swaySeconds = 9f;

    public override void OnCreate()
    {
        _place = Node.LocalPosition;
        _scenery = Node.GetAbove<Scenery>()!;
        string name = $"{_scenery.drawing}-{layer}";
        var library = Host.Service<SpriteLibrary>();
        foreach (string piece in Pieces)
        {
            if (!library.Has(name + piece)) continue;
            _pieces.Add(Host.Scenes.Create(name + piece, Node));
            SpriteRenderer renderer = _pieces[^1].Add<SpriteRenderer>();
            (renderer.Sprite, renderer.Queue) = (name + piece, queue);
            if (IsWide || piece == "") _ = renderer.Picture?.Texture;
        }
        ShowSides(IsWide);
    }

    public override void OnBeforeDraw()
    {
        if (IsWide != _showsSides) ShowSides(IsWide);
        if (_scenery.SideStretch is var wanted && wanted != _stretch) StretchSides(wanted);
        float way = Host.Service<Painter>().MainCamera?.Node.LocalPosition.X ?? 0f;
        Vector2 swing = sway * MathF.Sin(MathF.Tau * Clock.Phase(swaySeconds));
        Node.LocalPosition = _place + new Vector3(way * distance + swing.X, swing.Y, 0f);
    }

    /// <summary>Frees the textures, which are large: the next board may have another scenery.</summary>
    public override void OnDestroy()
    {
        var library = Host.Service<SpriteLibrary>();
        foreach (Node piece in _pieces) library.Unload(piece.Name);
    }

    private static bool IsRight(Node piece) => piece.Name.EndsWith("-right");

    private static bool IsSide(Node piece) => IsRight(piece) || piece.Name.EndsWith("-left");

    /// <summary>
    /// PERF: hides the sides in a tall window. Otherwise the strip of them that lies behind the posts would load their
    /// large texture in the middle of play.
    /// </summary>
    private void ShowSides(bool areShown)
    {
        _showsSides = areShown;
        foreach (Node side in _pieces.Where(IsSide)) side.SetActive(areShown);
    }

    /// <summary>Each side keeps its place at the board.</summary>
    private void StretchSides(float factor)
    {
        _stretch = factor;
        foreach (Node side in _pieces.Where(IsSide))
        {
            side.LocalScale = new Vector3(factor, 1f, 1f);
            side.LocalPosition = new Vector3(IsRight(side) ? BoardWidth * (1f - factor) : 0f, 0f, 0f);
        }
    }
}
