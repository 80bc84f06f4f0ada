using System.Numerics;
using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>Fills a sprite by a value, smoothly or in steps.</summary>
public sealed class ProgressBar : Component
{
    /// <summary>From 0 to 1.</summary>
    public float Value
    {
        get;
        set
        {
            field = Math.Clamp(value, 0f, 1f);
            Show();
        }
    }

    /// <summary>The bar shows whole steps only; 0 or 1 shows every value.</summary>
    [Within(0, 10000)]
    public int Steps
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>The sprite that is filled; the node's own when none is named.</summary>
    public SpriteRenderer? Bar { get; set; }

    /// <summary>Moves along with the bar's end.</summary>
    public Node? Knob { get; set; }

    /// <summary>What the bar shows of <see cref="Value"/>.</summary>
    public float ShownValue => Steps > 1 ? MathF.Floor(Value * Steps + 0.001f) / Steps : Value;

    public override void OnCreate()
    {
        Bar ??= Node.Require<SpriteRenderer>();
        Show();
    }

    private void Show()
    {
        if (Bar is null) return;
        Bar.Fill = ShownValue;
        if (Knob is null) return;
        Bounds bar = Bar.LocalBounds;
        Vector3 end = Bar.Node.ToWorldPoint(new Vector3(bar.Min.X + bar.Size.X * ShownValue, bar.Center.Y, 0f));
        Knob.Position = end with { Z = Knob.Position.Z };
    }
}
