namespace Zonkle.Engine.Animation;

public enum TransformProperty { X, Y, Angle, ScaleX, ScaleY }

/// <summary>One number of a node over a clip's time. The path runs from the player's node, like "Body/Head".</summary>
public sealed record TransformTrack(string Path, TransformProperty Property, Curve Curve);

/// <summary>Something that happens when a clip reaches a moment.</summary>
public sealed record ClipEvent(float Time, int Argument);

/// <summary>How a clip goes on after its end. The numbers stand in files.</summary>
public enum WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 }

/// <summary>Moves a tree of nodes. Its time runs in whatever unit its maker counts, often frames.</summary>
public sealed record TransformClip(string Name, float Length, WrapMode WrapMode, IReadOnlyList<TransformTrack> Tracks, IReadOnlyList<ClipEvent> Events);
