using Zonkle.Engine.Shapes;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Board;

/// <summary>The cover that slides off the board at the start and lets the pegs appear from the top down.</summary>
[ExecutionOrder(BoardOrder.Cover)]
public sealed class BackgroundScreenOverlay : Component
{
    private readonly List<Peg> _hiddenPegs = [];
    private readonly List<Renderer> _hiddenElements = [];
    private float _spriteHalfHeight;

    // Settings

    [Within(0.01, 10)]
    public float slideInTime = 1f;

    /// <summary>The cover's picture, with a box collider that gives its size.</summary>
    public Node sprite = null!;

    /// <summary>The cover's height before the slide, in its parent's measures.</summary>
    public float startYPosition;

    // Life cycle

    public override void OnStart()
    {
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Node.LocalPosition = Node.LocalPosition with { Y = startYPosition };
        Setup();
        HideElements();
    }

    private void Setup()
    {
        _spriteHalfHeight = sprite.Require<BoxCollider>().Size.Y * 0.5f * sprite.WorldScale.X;
        GatherPegs();
    }

    private void GatherPegs()
    {
        // Searched for in the scene, since the peg manager keeps solid bricks in another list.
        foreach (Peg peg in Managers.objectRegistry.levelObjects.GetAllBelow<Peg>())
        {
            if (!peg.IsVisible) continue;
            _hiddenPegs.Add(peg);
            peg.SetVisible(false);
        }
        _hiddenPegs.Sort(static (a, b) => b.Node.Position.Y.CompareTo(a.Node.Position.Y));
    }

    /// <summary>Hides everything else on the board. Only at the start: later, dialogs lie there as well, and they must be seen.</summary>
    private void HideElements()
    {
        foreach (Renderer element in Managers.objectRegistry.levelObjects.GetAllBelow<Renderer>())
        {
            if (!element.Visible) continue;
            _hiddenElements.Add(element);
            element.Visible = false;
        }
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.RevealBoard) return;
        Setup();
        DoSlideIn();
    }

    private void DoSlideIn() => Node.TweenMoveTo(Node.LocalPosition with { Y = -CameraFXManager.BeyondBoard }, slideInTime)
        .Eased(Ease.OutCubic).OnUpdate(_ => SlideInUpdate()).OnComplete(SlideInComplete);

    private void SlideInUpdate()
    {
        float edge = sprite.Position.Y - _spriteHalfHeight;
        int shown = 0;
        while (shown < _hiddenPegs.Count && _hiddenPegs[shown].Node.Position.Y > edge) Show(_hiddenPegs[shown++]);
        _hiddenPegs.RemoveRange(0, shown);
        ShowElements(edge);
    }

    private void SlideInComplete()
    {
        foreach (Peg peg in _hiddenPegs) Show(peg);
        _hiddenPegs.Clear();
        ShowElements(float.NegativeInfinity);
        // The cover has stopped just below the window, and would be seen again if the window became taller.
        sprite.SetActive(false);
        Managers.boardManager.BoardRevealComplete();
    }

    private static void Show(Peg peg)
    {
        if (peg.Alive() is null) return;
        peg.SetVisible(true);
        peg.SpawnPulse(false);
    }

    private void ShowElements(float edge) => _hiddenElements.RemoveAll(element =>
    {
        if (element.Alive() is not null && element.Node.Position.Y <= edge) return false;
        element.Visible = true;
        return true;
    });
}
