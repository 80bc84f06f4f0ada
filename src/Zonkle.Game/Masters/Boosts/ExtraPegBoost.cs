/*
 * Recolours one randomly drawn blue peg for each activation. Activate only subscribes to the
 * board's state changes; the handler waits for ReadyToShoot, draws a peg and plays the reveal
 * effect with a callback that sets the new type. The sealed classes supply the colour, its count
 * in the level and a peg's status for it.
 */
namespace Zonkle.Game.Masters.Boosts;

/// <summary>Gives a blue peg another colour as soon as the cannon is ready.</summary>
public abstract class ExtraPegBoost : Boost
{
    /// <summary>
    /// Bounds the draws so that the loop ends even if each blue peg is Disallowed; the last one
    /// drawn is then used.
    /// </summary>
    private const int MostDraws = 100;

    public Template boostRevealFX = null!;

    private Peg? _boostedPeg;

    protected abstract Peg.Type Color { get; }

    /// <summary>How many pegs of this colour the level has of its own.</summary>
    protected abstract int CountOfLevel { get; }

    protected abstract Peg.AllowedState StatusOf(Peg peg);

    public override bool CanActivate() =>
        CountOfLevel > 0 && !Managers.curatedRandomnessManager.refillPegs && Managers.pegManager.FindAllBluePegs().Count > 0;

    public override void Activate() => Managers.boardManager.OnStateChanged += OnBoardStateChanged;

    private void OnBoardStateChanged(BoardManager.State state)
    {
        if (state != BoardManager.State.ReadyToShoot) return;
        // Unsubscribing first keeps one activation to one peg, and ends it even when no blue peg
        // is left.
        Managers.boardManager.OnStateChanged -= OnBoardStateChanged;
        List<Peg> blue = Managers.pegManager.FindAllBluePegs();
        if (blue.Count == 0) return;
        for (int i = 0; i < MostDraws; i++)
        {
            _boostedPeg = blue[Random.Range(0, blue.Count)];
            if (StatusOf(_boostedPeg) != Peg.AllowedState.Disallowed) break;
        }
        // The callback captures this local, so a later draw into the field can't change which peg
        // it recolours.
        Peg peg = _boostedPeg!;
        Node effect = Managers.effectManager.PlayParticleEffect(
            boostRevealFX, peg.Node.Position - new Vector3(0f, 0f, 0.1f), () =>
            {
                if (peg.Alive() is not null) peg.type = Color;
            }, forceDuration: RevealSeconds);
        Managers.soundManager.GreenPegCreated(peg.Node);
    }

    [Within(0, 5)] public float RevealSeconds = 0.6f;
}

public sealed class ExtraGreenPegs : ExtraPegBoost
{
    public override BoostType boostType => BoostType.ExtraGreenPegs;

    protected override Peg.Type Color => Peg.Type.Green;

    protected override int CountOfLevel => Managers.pegManager.greenPegsCount;

    protected override Peg.AllowedState StatusOf(Peg peg) => peg.greenStatus;
}

public sealed class ExtraPurplePegs : ExtraPegBoost
{
    public override BoostType boostType => BoostType.ExtraPurplePegs;

    protected override Peg.Type Color => Peg.Type.Purple;

    protected override int CountOfLevel => Managers.pegManager.purplePegsCount;

    protected override Peg.AllowedState StatusOf(Peg peg) => peg.purpleStatus;
}
