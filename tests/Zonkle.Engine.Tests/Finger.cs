/*
 * Plays a finger or mouse for the tests: each call turns a world point into a screen point through
 * the main camera, sets the pointer and runs one frame. A camera must therefore exist before the
 * first call.
 */
using System.Numerics;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Input;

namespace Zonkle.Engine.Tests;

/// <summary>Moves a pointer by points of the world, one frame at a time.</summary>
public sealed class Finger(TestContent content, int id = 0)
{
    private Vector2 _place;

    public void Down(float x, float y) => Report(new Vector2(x, y), true);

    public void Move(float x, float y) => Report(new Vector2(x, y), true);

    public void Up() => Report(_place, false);

    public void Hover(float x, float y) => Report(new Vector2(x, y), false);

    /// <summary>
    /// Takes two frames, one down and one up.
    /// </summary>
    public void Tap(float x, float y)
    {
        Down(x, y);
        Up();
    }

    private void Report(Vector2 world, bool down)
    {
        // Kept so that Up can lift the pointer where it was last reported.
        _place = world;
        Camera camera = content.Host.Service<Painter>().MainCamera!;
        content.Host.Service<InputState>().SetPointer(id, camera.WorldToScreen(new Vector3(world, 0f)), down);
        content.Run(1f / 60f);
    }
}
