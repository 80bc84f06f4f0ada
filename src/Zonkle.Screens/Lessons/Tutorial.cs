namespace Zonkle.Screens.Lessons;

/// <summary>A lesson in steps.</summary>
public sealed record Tutorial
{
    public string name { get; init; } = "";
    public List<TutorialState> states { get; init; } = [];
}

/// <summary>What one step shows, and what leads on to the next.</summary>
public sealed record TutorialState
{
    /// <summary>Keeps the dialog and the arrow of the step before.</summary>
    public bool reuseObjectsFromPrevState { get; init; }

    public Template? dialogTemplate { get; init; }
    public Vector3 dialogPosition { get; set; }

    /// <summary>The first button in the dialog leads on. So does the back key, if the next field says so.</summary>
    public bool dialogHasNextButton { get; init; }
    public bool dialogSupportsBackButton { get; init; }

    public bool useArrow { get; init; }
    public Template? arrowTemplate { get; init; }
    public Vector3 arrowPosition { get; init; }

    /// <summary>The scale of the arrow's first child.</summary>
    public Vector3 arrowScale { get; init; } = Vector3.One;

    /// <summary>In the world, in degrees.</summary>
    public Vector3 arrowRotation { get; init; }

    /// <summary>Keys for the dialog's <see cref="TutorialText"/>.</summary>
    public List<string> stringIDs { get; init; } = [];

    /// <summary>Lit above the dark; a touch on one of them leads on.</summary>
    public List<Node> whitelistedObjects { get; init; } = [];

    /// <summary>Out of reach during the step.</summary>
    public List<Node> blacklistedObjects { get; init; } = [];
}
