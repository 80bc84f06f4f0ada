using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>
/// A sprite that can be clicked. Pressed, it gives softly and its content sinks with its face; let go, it springs back.
/// Its node's own scale is left to whoever wants to tween it.
/// </summary>
public class Button : TouchItem
{
    /// <summary>How far the spring goes the other way under the mouse: the button grows a little.</summary>
    private const float HoverGoal = -0.6f;

    private readonly Spring _spring = new(stiffness: 700f, damping: 24f);
    private SpriteRenderer? _picture;
    private string _normalSprite = "";
    private bool _showsOther;
    private Color _normalColor;
    private bool _isOver;
    private bool _isDown;
    private Vector3 _restPosition;
    private Vector3 _restScale;

    /// <summary>
    /// Whether it answers. Switched off, it stays visible, looks disabled and still covers what lies below.
    /// </summary>
    public bool Interactable
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!value) Release();
            if (!Created) return;
            if (Caption is not null) Caption.Color = value ? _normalColor : DisabledColor;
            ShowSprite();
        }
    } = true;

    /// <summary>Shown while it is pressed; "" keeps the sprite that the node has. The same goes for the others.</summary>
    public string PressedSprite { get; set; } = "";

    public string HoverSprite { get; set; } = "";

    public string DisabledSprite { get; set; } = "";

    /// <summary>The label and icon, which move with the button's face.</summary>
    public Node? Content { get; set; }

    /// <summary>The button's words.</summary>
    public Label? Caption { get; set; }

    /// <summary>The caption's colour while the button doesn't answer.</summary>
    public Color DisabledColor { get; set; } = Color.White;

    /// <summary>How far the face moves when pressed, in design pixels.</summary>
    public Vector2 PressedShift { get; set; } = new(3f, -8f);

    /// <summary>How much smaller the button is while pressed.</summary>
    [Within(0, 0.5)]
    public float Give { get; set; } = 0.03f;

    protected override bool Answers => Interactable;

    public override void OnCreate()
    {
        base.OnCreate();
        _picture = Get<SpriteRenderer>();
        if (Caption is not null) _normalColor = Caption.Color;
        if (Content is not null) (_restPosition, _restScale) = (Content.LocalPosition, Content.LocalScale);
        if (!Interactable && Caption is not null) Caption.Color = DisabledColor;
        ShowSprite();
    }

    public override void OnDisable()
    {
        base.OnDisable();
        _isOver = false;
        _spring.Stop();
        ShowGive();
        ShowSprite();
    }

    public override void OnUpdate()
    {
        float goal = _isDown ? 1f : _isOver && Interactable ? HoverGoal : 0f;
        if (goal == 0f && _spring.IsAtRest) return;
        // Real time: dialogs stand open while the game is paused.
        _spring.Advance(goal, Clock.RealDelta);
        ShowGive();
    }

    /// <summary>Takes other sprites for the button at rest and pressed.</summary>
    public void SetSprites(string normal, string pressed)
    {
        _normalSprite = normal;
        PressedSprite = pressed;
        if (_picture is not null && !_showsOther) _picture.Sprite = normal;
        ShowSprite();
    }

    protected internal override void OnHover(bool over)
    {
        _isOver = over;
        ShowSprite();
    }

    protected internal override void OnTouchHeld(Touch touch)
    {
        base.OnTouchHeld(touch);
        SetDown(IsPressed && touch.IsOverTarget);
    }

    protected override void OnPressChanged() => SetDown(IsPressed);

    private void SetDown(bool down)
    {
        if (_isDown == down) return;
        _isDown = down;
        if (Content is not null) Content.LocalPosition = down ? _restPosition + new Vector3(PressedShift, 0f) : _restPosition;
        ShowSprite();
    }

    private void ShowGive()
    {
        var scale = new Vector3(new Vector2(1f - Give * _spring.Value), 1f);
        if (_picture is not null) _picture.Scale = scale;
        if (Content is not null) Content.LocalScale = _restScale * scale;
    }

    private void ShowSprite()
    {
        if (_picture is null) return;
        string other = !Interactable ? DisabledSprite : _isDown ? PressedSprite : _isOver ? HoverSprite : "";
        // Whoever has changed the picture meanwhile, like a tile that is chosen, keeps it.
        if (!_showsOther) _normalSprite = _picture.Sprite;
        _showsOther = other != "";
        _picture.Sprite = _showsOther ? other : _normalSprite;
    }
}
