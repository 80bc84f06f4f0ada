using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Ui;

/// <summary>
/// The row of boosts, the unlocked ones first. It takes no room from the board: it lies below it in tall windows, beside
/// it in wide ones, and on the post where a window has nothing to spare.
/// </summary>
public sealed class BoostButtonLayout : Component
{
    /// <summary>From one button to the next, and what one takes up with its badge; design pixels.</summary>
    public float spacing = 152f;
    public float buttonSize = 156f;

    /// <summary>The width of the posts that frame the board.</summary>
    public float postWidth = 58f;

    /// <summary>How far the posts stick out of the screen where a window shows more.</summary>
    public float postOverhang = 24f;

    /// <summary>Where the column begins beside the board, from the middle of the screen.</summary>
    public float columnTop = 330f;

    private readonly List<BoostButton> _row = [];
    private UiRoot _root = null!;
    private Bounds _placedIn;

    public override void OnStart()
    {
        _root = Node.GetAbove<UiRoot>()!;
        bool isBossBattle = Managers.bossBattleManager.isBossBattleActive;
        _row.AddRange(Node.GetAllBelow<BoostButton>().Where(button => button.isBossBattleBoost == isBossBattle).OrderBy(static button => !button.unlocked));
        Place();
    }

    public override void OnBeforeDraw()
    {
        if (_placedIn != _root.VisibleArea) Place();
    }

    private void Place()
    {
        _placedIn = _root.VisibleArea;
        float below = (_placedIn.Size.Y - UiRoot.DesignHeight) * 0.5f;
        float beside = (_placedIn.Size.X - UiRoot.DesignWidth) * 0.5f - postOverhang;
        bool isOnPost = MathF.Max(below, beside) < postWidth;
        bool isColumn = isOnPost || beside > below;
        float scale = MathF.Min(1f, (isOnPost ? postWidth : isColumn ? beside : below) / buttonSize);
        // The badge sticks out on the right.
        float columnX = UiRoot.DesignWidth * 0.5f + (isOnPost ? -0.55f * postWidth : postOverhang + 0.45f * buttonSize * scale);
        float step = spacing * scale;
        for (int i = 0; i < _row.Count; i++)
        {
            Node button = _row[i].Node;
            float x = isColumn ? columnX : (i - (_row.Count - 1) * 0.5f) * step;
            float y = isColumn ? columnTop - i * step : -UiRoot.DesignHeight * 0.5f - 0.5f * buttonSize * scale;
            button.LocalPosition = new Vector3(x, y, 0f);
            button.LocalScale = new Vector3(Sprite.PixelsPerUnit * scale, Sprite.PixelsPerUnit * scale, 1f);
        }
    }
}
