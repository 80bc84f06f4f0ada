using System.Numerics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Widgets;

/// <summary>Sets the active children of its node in rows, from the upper left corner on.</summary>
public sealed class Grid : Component
{
    /// <summary>Room for one child, in design pixels.</summary>
    public Vector2 Cell { get; set; } = new(100f, 100f);

    public int Columns { get; set; } = 1;

    /// <summary>Told the length of the list.</summary>
    public ScrollView? ScrollView { get; set; }

    public override void OnStart() => Arrange();

    /// <summary>Puts every child in its place; call it after adding, removing or hiding some.</summary>
    public void Arrange()
    {
        int index = 0;
        foreach (Node child in Node.Children)
        {
            if (!child.ActiveSelf || child.Alive() is null) continue;
            var place = new Vector2(index % Columns + 0.5f, -(index / Columns) - 0.5f) * Cell;
            child.LocalPosition = new Vector3(place, child.LocalPosition.Z);
            index++;
        }
        if (ScrollView is not null) ScrollView.Length = (index + Columns - 1) / Columns * Cell.Y;
    }
}
