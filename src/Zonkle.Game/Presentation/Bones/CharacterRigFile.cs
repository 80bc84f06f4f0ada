using Zonkle.Engine.Animation;

namespace CustomBoneAnimation;

/// <summary>
/// A character as a person writes it, in content/characters: its bones, its moods and its clips. Measures are those of
/// the drawings: pixels with y down, degrees clockwise.
/// </summary>
public sealed record CharacterRigFile
{
    /// <summary>What the names of all sprites begin with. A sprite named "/like-this" is taken as it stands.</summary>
    public string Sprites { get; init; } = "";

    /// <summary>Frames a second in which clips count their time.</summary>
    [Within(1, 120)]
    public float Fps { get; init; } = 60f;

    /// <summary>From back to front; a parent comes before its children.</summary>
    public List<RigBone> Bones { get; init; } = [];

    /// <summary>Moods: what differs from the bones as they are listed.</summary>
    public Dictionary<string, Dictionary<string, RigPart>> Poses { get; init; } = [];

    public Dictionary<string, RigClip> Clips { get; init; } = [];

    /// <summary>What each clip moves. The character's first figure works it out, and all later ones share it.</summary>
    internal Dictionary<string, List<TransformTrack>> Tracks { get; } = [];
}

public sealed record RigBone
{
    public string Name { get; init; } = "";

    public string Parent { get; init; } = "";

    /// <summary>"" for a bone that only carries others.</summary>
    public string Sprite { get; init; } = "";

    /// <summary>Where the drawing's own zero point lies in the figure; the parent's when it isn't given.</summary>
    public Vector2? Origin { get; init; }

    /// <summary>The point it turns about, in its drawing; the sprite's own when it isn't given.</summary>
    public Vector2? Joint { get; init; }

    public float Size { get; init; } = 1f;

    public bool Hidden { get; init; }

    /// <summary>Keeps its left side left when the character is mirrored, for what belongs to the scene.</summary>
    public bool Unmirrored { get; init; }

    public RigStance Stance { get; init; }
}

/// <summary>
/// How a character is shown: on the cannon, at the counter or behind the panel of a dialog, or on its own feet. A bone may
/// belong to one of them; "Seated" to the first three, where only the upper half is seen.
/// </summary>
public enum RigStance { Any, Seated, OnCannon, AtCounter, AtPanel, Standing }

/// <summary>A bone in a mood.</summary>
public sealed record RigPart
{
    /// <summary>Shows another sprite; "" hides it.</summary>
    public string? Sprite { get; init; }

    public float Turn { get; init; }

    public float X { get; init; }

    public float Y { get; init; }

    public float Size { get; init; } = 1f;
}

public sealed record RigClip
{
    /// <summary>The mood it starts in.</summary>
    public string Pose { get; init; } = "";

    [Within(0.05, 60)]
    public float Seconds { get; init; } = 1f;

    public WrapMode Wrap { get; init; } = WrapMode.Once;

    /// <summary>Starts with a jump instead of swinging over from the clip before.</summary>
    public bool Sudden { get; init; }

    /// <summary>How far the eyes follow what the character looks at, from 0 to 1.</summary>
    [Within(0, 1)]
    public float Gaze { get; init; } = 1f;

    /// <summary>In the order of their times.</summary>
    public List<RigCue> Cues { get; init; } = [];

    /// <summary>Movement on top of the mood, by bone.</summary>
    public Dictionary<string, RigMove> Moves { get; init; } = [];
}

/// <summary>A change within a clip: to another mood, or of single sprites.</summary>
public sealed record RigCue
{
    public float At { get; init; }

    public string? Pose { get; init; }

    /// <summary>Seconds in which the bones swing into the new mood.</summary>
    public float Over { get; init; } = 0.2f;

    /// <summary>Sprites by bone; "" hides one.</summary>
    public Dictionary<string, string> Show { get; init; } = [];
}

/// <summary>
/// Lists of time and value in turn, like [0,0, 0.5,8, 1,0]; the way between is eased. Wide and Tall are added to the
/// size, so that 0.1 is a tenth larger.
/// </summary>
public sealed record RigMove
{
    public float[] Turn { get; init; } = [];

    public float[] X { get; init; } = [];

    public float[] Y { get; init; } = [];

    public float[] Wide { get; init; } = [];

    public float[] Tall { get; init; } = [];

    /// <summary>Seconds by which the whole movement comes late, also across the end of a loop: for what hangs on something and follows it.</summary>
    public float Lag { get; init; }
}
