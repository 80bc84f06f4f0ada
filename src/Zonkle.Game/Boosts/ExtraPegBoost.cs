using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Boosts;

/// <summary>Gives a blue peg another colour as soon as the cannon is ready.</summary>
public abstract class ExtraPegBoost : Boost
{
    private const int MostDraws = 100;

    /// <summary>The peg changes when it is over.</summary>
    public Template boostRevealFX = null!;

    protected abstract Peg.Type Color { get; }

    /// <summary>How many pegs of this colour the level has of its own.</summary>
    protected abstract int CountOfLevel { get; }

    protected abstract Peg.AllowedState StatusOf(Peg peg);

    public override bool CanActivate() =>
        CountOfLevel > 0 && !Managers.curatedRandomnessManager.refillPegs && Managers.pegManager.FindAllBluePegs().Count > 0;

    public override void Activate()
    {
        BoardManager board = Managers.boardManager;
        // If the cannon is ready the peg changes at once, and not after the coming shot, which may be the last.
        board.InvokeWhenConditionIsTrue(ColorPeg, () => board.state == BoardManager.State.ReadyToShoot);
    }

    private void ColorPeg()
    {
        List<Peg> blue = PegManager.FindPegsOnBoard(Managers.pegManager.FindAllBluePegs());
        if (blue.Count == 0)
        {
            // The last shot took them all, or the board has none.
            SharedManagers.boostManager.GiveBack(boostType);
            return;
        }
        Peg peg = blue[Random.Range(0, blue.Count)];
        for (int i = 1; i < MostDraws && StatusOf(peg) == Peg.AllowedState.Disallowed; i++) peg = blue[Random.Range(0, blue.Count)];
        Managers.effectManager.PlayParticleEffect(boostRevealFX, peg.Node.Position - new Vector3(0f, 0f, 0.1f), () =>
        {
            // A quick shot may have hit it meanwhile.
            if (peg.Alive() is { type: Peg.Type.Default } && !peg.IsTouched()) peg.type = Color;
            else SharedManagers.boostManager.GiveBack(boostType);
        });
        Managers.soundManager.GreenPegCreated(peg.Node);
    }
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
