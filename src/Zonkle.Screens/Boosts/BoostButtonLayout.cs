using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Elements;
using Zonkle.Game.Elements.Movers;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Screens.Boosts;

/// <summary>
/// The row of boosts, the unlocked ones first. It takes no room from the board: it lies below it in tall windows and
/// beside it in wide ones. Where a window has nothing to spare, it leans over the post while the player aims, at a height
/// where it hides no peg, treasure or cannon, and leaves before the ball comes by. Everywhere it comes with the pegs, and
/// leaves the screen to the close-up of the last shot and to the finale.
/// </summary>
public sealed class BoostButtonLayout : Component
{
    /// <summary>From one button to the next, and what one takes up with its badge; design pixels.</summary>
    public float spacing = 152f;
    public float buttonSize = 156f;

    /// <summary>What the post and the empty rim of the board offer to a button.</summary>
    public float rimWidth = 103f;

    /// <summary>How far the posts stick out of the screen where a window shows more.</summary>
    public float postOverhang = 24f;

    /// <summary>Where the column begins beside the board, from the middle of the screen.</summary>
    public float columnTop = 330f;

    /// <summary>How far down it may move to hide no peg, from the middle of the screen.</summary>
    public float columnBottom = -720f;

    /// <summary>Seconds for coming and leaving.</summary>
    public float slideTime = 0.25f;

    private readonly List<BoostButton> _row = [];
    private UiRoot _root = null!;
    private Bounds _placedIn;
    private bool _isColumn;
    private bool _isOnRim;
    private bool _isAside;
    private float? _rimTop;

    // Life cycle

    public override void OnStart()
    {
        _root = Node.GetAbove<UiRoot>()!;
        _row.AddRange(Node.GetAllBelow<BoostButton>().Where(static button => button.isOffered).OrderBy(static button => !button.unlocked));
        Place();
        _isAside = MustStepAside();
        Node.LocalPosition = RowPlace;
    }

    public override void OnUpdate()
    {
        if (_isAside == MustStepAside()) return;
        _isAside = !_isAside;
        // The pegs lie where they belong once the cannon waits for the first time. After that the column keeps its height.
        if (_isOnRim && !_isAside && _rimTop is null) Place();
        Node.StopTweens();
        Node.TweenMoveTo(RowPlace, slideTime).Eased(_isAside ? Ease.InQuad : Ease.OutBack);
    }

    public override void OnBeforeDraw()
    {
        if (_placedIn == _root.VisibleArea) return;
        Place();
        Node.StopTweens();
        Node.LocalPosition = RowPlace;
    }

    // Places

    private Vector3 RowPlace
    {
        get
        {
            float way = _isAside ? (_isColumn ? _placedIn.Size.X - UiRoot.DesignWidth : _placedIn.Size.Y - UiRoot.DesignHeight) * 0.5f + buttonSize : 0f;
            return (_isColumn ? new Vector3(way, 0f, 0f) : new Vector3(0f, -way, 0f)) with { Z = Node.LocalPosition.Z };
        }
    }

    private bool MustStepAside()
    {
        BoardManager.State state = Managers.boardManager.state;
        bool isBoardWhole = state >= BoardManager.State.RevealBoard && Managers.feverManager.state == FeverManager.State.Default && !Managers.feverManager.IsFeverModeActive();
        bool isPlayerAiming = state == BoardManager.State.ReadyToShoot && !Managers.bossBattleManager.isBossControllingShooter;
        if (isBoardWhole && (!_isOnRim || isPlayerAiming)) return false;
        // The buttons stay while a lesson may be about one of them.
        return _row.TrueForAll(static button => button.IsPostLevelTutorialDone());
    }

    /// <summary>Gives every button its place in this window.</summary>
    public void Place()
    {
        _placedIn = _root.VisibleArea;
        float below = (_placedIn.Size.Y - UiRoot.DesignHeight) * 0.5f;
        float beside = (_placedIn.Size.X - UiRoot.DesignWidth) * 0.5f - postOverhang;
        _isOnRim = MathF.Max(below, beside) < rimWidth;
        _isColumn = _isOnRim || beside > below;
        float scale = MathF.Min(1f, (_isOnRim ? rimWidth : _isColumn ? beside : below) / buttonSize);
        // The badge sticks out on the right.
        float columnX = _isOnRim ? _placedIn.Size.X * 0.5f - 0.5f * rimWidth : UiRoot.DesignWidth * 0.5f + postOverhang + 0.45f * buttonSize * scale;
        float step = spacing * scale;
        _rimTop = _isOnRim && Managers.boardManager.state == BoardManager.State.ReadyToShoot ? FreeTop(columnX, step) : null;
        for (int i = 0; i < _row.Count; i++)
        {
            Node button = _row[i].Node;
            // Locked boosts are no reason to lean over the board.
            button.SetActive(!_isOnRim || _row[i].unlocked);
            float x = _isColumn ? columnX : (i - (_row.Count - 1) * 0.5f) * step;
            float y = _isColumn ? (_rimTop ?? columnTop) - i * step : -UiRoot.DesignHeight * 0.5f - 0.5f * buttonSize * scale;
            button.LocalPosition = new Vector3(x, y, 0f);
            button.LocalScale = new Vector3(Sprite.PixelsPerUnit * scale, Sprite.PixelsPerUnit * scale, 1f);
        }
    }

    /// <summary>The highest place for the first button where the column on the rim hides the fewest pegs, loose things and cannons at the wall.</summary>
    private float FreeTop(float columnX, float step)
    {
        List<(Node Node, float Size)> things =
        [
            .. Managers.pegManager.allPegsAndBricks.Select(static peg => (peg.Node, MathF.Max(peg.size.X, peg.size.Y))),
            .. Host.Scenes.Root.GetAllBelow<LooseElement>().Select(static thing => (thing.Node, 2f * thing.GetRadius)),
            .. Managers.objectRegistry.spawnedShooterRoot?.Places.Select(static cannon => (cannon, 2f)) ?? []
        ];
        float length = (_row.Count(static button => button.unlocked) - 1) * step;
        float best = columnTop;
        int fewest = int.MaxValue;
        for (float top = columnTop; top - length >= columnBottom && fewest > 0; top -= 0.25f * step)
        {
            int hidden = things.Count(thing => IsHidden(thing.Node, thing.Size, top));
            if (hidden >= fewest) continue;
            fewest = hidden;
            best = top;
        }
        return best;

        bool IsHidden(Node thing, float size, float top)
        {
            Vector3 place = _root.Node.ToLocalPoint(thing.Position);
            float reach = 0.5f * (step + size * Sprite.PixelsPerUnit);
            // What moves on this side of the board may come by later.
            float nearest = thing.GetAbove<Mover>() is null ? columnX - reach : 0f;
            return place.X > nearest && place.Y < top + reach && place.Y > top - length - reach;
        }
    }
}
