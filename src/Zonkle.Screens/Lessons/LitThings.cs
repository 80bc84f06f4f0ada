namespace Zonkle.Screens.Lessons;

/// <summary>Things of the board that are drawn above a lesson's dark for a while.</summary>
internal sealed class LitThings
{
    /// <summary>From the board's queue to the one above the dark.</summary>
    public const int Rise = 31;

    private readonly List<Renderer> _parts = [];

    public void Add(Node thing)
    {
        foreach (Renderer part in thing.GetAllBelow<Renderer>(includeInactive: true))
        {
            part.Queue += Rise;
            _parts.Add(part);
        }
    }

    public void PutBack()
    {
        foreach (Renderer part in _parts)
            if (part.Alive() is not null) part.Queue -= Rise;
        _parts.Clear();
    }
}
