using Zonkle.Engine.Input;
using Zonkle.Engine.Widgets;

namespace Zonkle.Screens.Lessons;

/// <summary>
/// Darkens everything but a few things. If the dark is a widget, the lit widgets get a greater depth in its panel; if it
/// is a sprite on the board, the lit things are moved in front of it.
/// </summary>
public sealed class LightboxAndWhitelist : Component
{
    // Settings

    public Template backgroundTemplate = null!;

    /// <summary>The depth of the dark in its panel.</summary>
    public int defaultDepth = 100;

    [Within(0, 1)]
    public float alpha = 0.7f;

    // State

    private readonly List<(Node Node, Vector3 Place)> _originalPositions = [];
    private readonly List<IWidget> _cachedWidgets = [];
    private readonly List<TouchReceiver> _closed = [];
    private Node? _background;

    public override void OnDestroy() => ClearLightbox();

    // Actions

    public void CreateLightbox(IReadOnlyList<Node> whitelisted, IReadOnlyList<Node> blacklisted)
    {
        _background = backgroundTemplate.Instantiate(Node);
        var dark = _background.Require<SpriteRenderer>();
        dark.Color = Color.Black.WithAlpha(alpha);
        if (dark is SpriteWidget widget)
        {
            widget.Depth = defaultDepth;
            foreach (Node lit in whitelisted) CacheWidgets(lit);
            ShiftDepths(defaultDepth);
        }
        else
        {
            foreach (Node lit in whitelisted)
            {
                _originalPositions.Add((lit, lit.LocalPosition));
                lit.LocalPosition = lit.LocalPosition with { Z = _background.LocalPosition.Z - 1f };
            }
        }
        _closed.AddRange(blacklisted.SelectMany(static node => node.GetAll<TouchReceiver>()).Where(static receiver => receiver.Enabled));
        foreach (TouchReceiver receiver in _closed) receiver.Enabled = false;
    }

    public void ClearLightbox()
    {
        if (_background is null) return;
        ShiftDepths(-defaultDepth);
        foreach ((Node lit, Vector3 place) in _originalPositions) lit.LocalPosition = place;
        foreach (TouchReceiver receiver in _closed) receiver.Enabled = true;
        _cachedWidgets.Clear();
        _originalPositions.Clear();
        _closed.Clear();
        Host.Destroy(_background);
        _background = null;
    }

    /// <summary>Takes the outermost widgets only: what lies on a widget rises with it.</summary>
    private void CacheWidgets(Node lit)
    {
        if (lit.Get<Renderer>() is IWidget widget) _cachedWidgets.Add(widget);
        else foreach (Node child in lit.Children) CacheWidgets(child);
    }

    private void ShiftDepths(int distance)
    {
        foreach (IWidget widget in _cachedWidgets) widget.Depth += distance;
    }
}
