/*
 * Activation hangs the net in the level, lifts eggs that already lie low and then listens to the
 * board. Completed shots use up its turns; the last one, or the completion of all objectives,
 * leads to Remove, which drops both subscriptions and destroys the node. Whether that node is
 * alive is the sole sign that the net is out.
 */
using Zonkle.Game.Elements;

namespace Zonkle.Game.Boosts;

/// <summary>A net below the board that brings back the eggs that fall, for some shots.</summary>
public sealed class EggNet : Boost
{
    [Within(1, 99)] public int numberOfTurns = 3;

    /// <summary>Its strings are lines, and its first text shows the shots that are left.</summary>
    public Template netTemplate = null!;
    public float netYPosition = -8f;

    /// <summary>Eggs above this height need no rescue.</summary>
    public float eggThresholdY = -5.75f;

    private Node? _net;
    private TextRenderer? _netCounter;
    private Vector3[] _netLinePositions = [];
    private int _turnsRemaining;
    private bool _ballHasBeenShotAtLeastOnce;

    public override BoostType boostType => BoostType.EggNet;

    /// <summary>The net of a level that was left is gone with it.</summary>
    public bool IsActivated() => _net.Alive() is not null;

    /// <summary>
    /// A second net would overwrite the first one's node and subscribe the handlers twice.
    /// </summary>
    public override bool CanActivate() => !IsActivated();

    public override void Activate()
    {
        _net = netTemplate.Instantiate(Managers.objectRegistry.levelObjects);
        _net.LocalPosition = _net.LocalPosition with { Y = netYPosition };
        _netCounter = _net.GetBelow<TextRenderer>();
        // Read after the net is moved to its height, and before the rescue below, which does
        // nothing without them.
        _netLinePositions = [.. _net.GetAllBelow<LinePhysics>().Select(static line => line.Node.Position)];
        _turnsRemaining = numberOfTurns;
        _ballHasBeenShotAtLeastOnce = false;
        ShowTurns();

        foreach (EggHatcher egg in Managers.eggHatcherObjective!.GetRemainingEggs()) RescueEgg(egg);
        Managers.eggHatcherObjective.RestoreDroppedEggs();
        Managers.boardManager.OnStateChanged += OnBoardStateChanged;
        Managers.objectivesManager.OnAllObjectivesSatisfied += Remove;
    }

    /// <summary>
    /// False means only that no net is out; an egg that needs no move still gives true.
    /// </summary>
    public override bool RescueEgg(EggHatcher egg)
    {
        if (!IsActivated()) return false;
        if (egg.Alive() is null || egg.Hatched || egg.Node.Position.Y >= eggThresholdY || _netLinePositions.Length == 0) return true;
        float radius = egg.GetRadius;
        Vector3 place = egg.Node.Position;
        Vector3 line = _netLinePositions.MinBy(knot => MathF.Abs(knot.X - place.X));
        ObjectRegistry registry = Managers.objectRegistry;
        float x = place.X;
        // Keeps the whole egg between the walls: with a wall at -5 and a radius of 0.5, x is at
        // least -4.5.
        if (registry.leftWall is { } left) x = MathF.Max(x, left.Position.X + radius);
        if (registry.rightWall is { } right) x = MathF.Min(x, right.Position.X - radius);
        egg.ResetPosition(new Vector3(x, line.Y + radius, place.Z));
        return true;
    }

    private void OnBoardStateChanged(BoardManager.State state)
    {
        // A strike still counts as active at its ShotComplete, so it costs no turn.
        if (SharedManagers.boostManager.IsLightningStrikeActive()) return;
        // A ShotComplete with no shot begun since activation is not counted.
        if (state == BoardManager.State.ShotInProgress) _ballHasBeenShotAtLeastOnce = true;
        if (state != BoardManager.State.ShotComplete || !_ballHasBeenShotAtLeastOnce) return;
        // With 3 turns, the counter shows 2, then 1, and the third shot removes the net.
        if (--_turnsRemaining <= 0) Remove();
        else ShowTurns();
    }

    private void ShowTurns()
    {
        if (_netCounter is not null) _netCounter.Text = _turnsRemaining.ToString();
    }

    private void Remove()
    {
        Managers.boardManager.OnStateChanged -= OnBoardStateChanged;
        Managers.objectivesManager.OnAllObjectivesSatisfied -= Remove;
        Host.Destroy(_net!);
        (_net, _netCounter) = (null, null);
        Managers.soundManager.EggNetDestroyed();
    }
}
