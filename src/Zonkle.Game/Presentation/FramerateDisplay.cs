/*
 * Shows the averaged frame rate in a corner that follows the main camera. Once a board starts, the
 * stored preference and its later changes go through Show, which switches the node and the
 * subscription to FramerateManager together. Each new average then reaches Refresh, which picks
 * colour and text.
 */
using Zonkle.Engine.Shapes;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Presentation;

/// <summary>The colour of the frame rate's readout from a certain rate on.</summary>
public sealed record FramerateDisplayThreshold
{
    public float MinFramerate { get; init; }

    public Color Color { get; init; } = Color.White;
}

/// <summary>The frame rate in the upper left corner of the board, while the preference for it is on.</summary>
public sealed class FramerateDisplay : Component
{
    /// <summary>The first one that the rate reaches counts.</summary>
    public FramerateDisplayThreshold[] thresholds = [];

    public TextRenderer text = null!;

    private SpriteRenderer _plate = null!;
    private Vector2 _colliderSize;
    private Camera _camera = null!;
    private bool _shows;

    public override void OnStart()
    {
        _plate = Node.Require<SpriteRenderer>();
        _colliderSize = Node.Require<BoxCollider>().Size;
        _camera = Host.Service<Painter>().MainCamera ?? throw new InvalidOperationException("The frame rate needs a main camera to stand in the corner of.");
        Managers.boardManager.OnBoardStart += BoardStart;
        Node.SetActive(false);
    }

    public override void OnLateUpdate()
    {
        // With the camera at (0, 0), a half extent of (8, 5) and a collider of (1, 0.5), the node
        // lands at (-7, 4.5).
        Vector3 middle = _camera.Node.Position;
        Vector2 half = _camera.HalfExtent;
        Node.Position = new Vector3(middle.X - half.X + _colliderSize.X, middle.Y + half.Y - _colliderSize.Y, Node.Position.Z);
    }

    public override void OnDestroy()
    {
        Preferences.OnPreferenceSet -= PreferenceSet;
        Show(false);
    }

    private void BoardStart()
    {
        Preferences.OnPreferenceSet += PreferenceSet;
        Show(Preferences.Should(Preferences.showFramerate));
    }

    private void PreferenceSet(string preference, bool value)
    {
        if (preference == Preferences.showFramerate) Show(value);
    }

    private void Show(bool show)
    {
        // A repeated value must stop here, or Refresh would be subscribed twice.
        if (show == _shows) return;
        _shows = show;
        if (show) Managers.framerateManager.OnAverageFramerateUpdated += Refresh;
        else if (Managers.InstanceInitialized()) Managers.framerateManager.OnAverageFramerateUpdated -= Refresh;
        // OnDestroy also comes through here, so unsubscribing has to precede this exit.
        if (Node.Alive() is null) return;
        Node.SetActive(show);
        Refresh();
    }

    private void Refresh()
    {
        float rate = Managers.framerateManager.averageFramerate;
        // Thresholds must run from highest to lowest: with 30 ahead of 60, a rate of 75 would stop
        // at 30. When none is reached, the old colour and text stay.
        if (!_shows || Array.Find(thresholds, threshold => threshold.MinFramerate <= rate) is not { } reached) return;
        _plate.Color = reached.Color;
        // The cast cuts decimals off: 59.9 reads 59.
        text.Text = ((int)rate).ToString();
    }
}
