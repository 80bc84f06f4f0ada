namespace Zonkle.Game.Board.Pegs;

/// <summary>
/// The parent of a row of pegs or bricks that were laid out when the level was read. In play its numbers bend the
/// bricks and tell which pegs adjoin.
/// </summary>
public class PegPath : Component
{
    /// <summary>The gaps between the pegs. Bricks with next to none lie end to end.</summary>
    public float distanceBetweenPegs;

    /// <summary>The thickness of curved bricks, as a factor.</summary>
    [Within(0.1, 10)]
    public float customBrickYScale = 1f;

    /// <summary>The last peg of the row adjoins the first.</summary>
    public bool isClosedLoopForSlides;

    /// <summary>The row's pegs in path order; cleared ones stay in the list.</summary>
    public Node[] pegs = [];

    /// <summary>Whether bricks bend along the path.</summary>
    public virtual bool IsCurved => false;

    /// <summary>A cleared peg that was made anew takes the place of the old one.</summary>
    public void TakeBack(Node peg)
    {
        int place = Array.FindIndex(pegs, old => old.Name == peg.Name);
        if (place >= 0) pegs[place] = peg;
    }

    /// <summary>How many separate slides over so many neighbouring pegs the row still has room for.</summary>
    public int GetNumSlidesPossible(int slideThreshold)
    {
        int slides = 0, run = 0, leading = 0;
        bool noGapYet = true;
        foreach (Node peg in pegs)
        {
            if (peg.Alive() is null)
            {
                run = 0;
                noGapYet = false;
                continue;
            }
            if (noGapYet) leading++;
            if (++run != slideThreshold) continue;
            slides++;
            run = 0;
        }
        // On a closed loop the last run goes on into the first one.
        if (isClosedLoopForSlides && !noGapYet && run + leading >= slideThreshold) slides++;
        return slides;
    }
}
