using System.Numerics;

namespace Zonkle.Engine.Input;

public enum PointerPhase { Up, Began, Moved, Resting, Ended }

/// <summary>A finger, or the mouse as finger 0. Positions are pixels of the frame buffer, y up.</summary>
public sealed class Pointer(int id)
{
    private readonly Queue<(Vector2 Position, bool Down)> _reports = new();

    public int Id { get; } = id;

    public Vector2 Position { get; private set; }

    /// <summary>Where it was a frame ago; the same as <see cref="Position"/> in the frame in which it touches down.</summary>
    public Vector2 PreviousPosition { get; private set; }

    public Vector2 Delta => Position - PreviousPosition;

    public PointerPhase Phase { get; private set; }

    /// <summary>True from the frame it touches down to the one in which it lifts, both included.</summary>
    public bool IsActive => Phase != PointerPhase.Up;

    internal void Report(Vector2 position, bool down) => _reports.Enqueue((position, down));

    /// <summary>Takes over what was reported since the last frame, up to the first touch or lift: none is ever skipped.</summary>
    internal void Advance()
    {
        PreviousPosition = Position;
        bool wasDown = Phase is not (PointerPhase.Up or PointerPhase.Ended);
        Phase = wasDown ? PointerPhase.Resting : PointerPhase.Up;
        while (_reports.TryDequeue(out (Vector2 Position, bool Down) report))
        {
            Position = report.Position;
            if (report.Down == wasDown) continue;
            if (report.Down) PreviousPosition = Position;
            Phase = report.Down ? PointerPhase.Began : PointerPhase.Ended;
            return;
        }
        if (wasDown && Position != PreviousPosition) Phase = PointerPhase.Moved;
    }
}
