namespace Zonkle.Engine.Graphics;

/// <summary>Something with one colour that can be changed while it is shown, such as a sprite or a text.</summary>
public interface IColored
{
    Color Color { get; set; }
}
