using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Board.Snapshots;
using Zonkle.Game.Presentation;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>A lighthouse that throws the ball off like a drum and switches other things on and off with each hit.</summary>
public sealed class ToggleButton : ZonklePhysicsComponent
{
    private readonly List<ZonklePhysicsComponent> _toggleables = [];
    private Ball? _lastBall;
    private bool _collisionsAllowed = true;
    private bool _toggleState = true;
    private bool _feverActive;

    // Settings

    /// <summary>Shown as long as everything is as it was at the start.</summary>
    public Node stateImageDefault = null!;

    public Node stateImageAlternate = null!;

    /// <summary>The speed with which a ball leaves, in world units a second.</summary>
    [Within(0, 20)]
    public float restitution = 1.2f;

    [Within(0, 10)]
    public float rolly = 1f;

    /// <summary>Seconds after a hit in which balls only bounce off.</summary>
    [Within(0, 60)]
    public float minimumTimeBetweenToggles = 1f;

    /// <summary>What it switches: things that balls can touch, and paths with all their pegs.</summary>
    public Node[] toggledObjects = [];

    public Template? effectTemplate;

    public override SerializableType serializableType => SerializableType.ToggleButton;

    public override ContactKind contactKind => ContactKind.ToggleButton;

    // Life cycle

    public override void OnStart()
    {
        // A lighthouse may appear only with a touch. By then some of the things that it switches may be gone.
        foreach (Node thing in toggledObjects.Where(static thing => thing.Alive() is not null)) AddToggleable(thing);
        ShowState();
        Managers.pegManager.OnPegRemoved += OnPegRemoved;
        Managers.feverManager.OnFeverModeChanged += OnFeverModeChanged;
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        if (!Managers.InstanceInitialized()) return;
        Managers.pegManager.OnPegRemoved -= OnPegRemoved;
        Managers.feverManager.OnFeverModeChanged -= OnFeverModeChanged;
    }

    private void AddToggleable(Node thing)
    {
        if (thing.Get<ZonklePhysicsComponent>() is { } single) _toggleables.Add(single);
        else if (thing.Get<PegPath>() is { } path) _toggleables.AddRange(path.pegs.Select(static peg => peg.Alive()?.Get<ZonklePhysicsComponent>()).OfType<ZonklePhysicsComponent>());
        else ZDebug.LogError("An object in ToggleButton.toggleObjects is neither a physics object nor a peg path, it should be removed");
    }

    // Hits

    public override void OnCollision(PhysShape? other)
    {
        if (other?.GetUserData() is not Ball ball || _feverActive || !_collisionsAllowed) return;
        _collisionsAllowed = false;
        this.InvokeAsync(minimumTimeBetweenToggles, () => _collisionsAllowed = true);
        Managers.boardManager.PreventCoinFlip();
        // A ball that hits only this lighthouse, again and again, is stuck.
        if (ball != _lastBall) ball.BallAffectedBoard();
        _lastBall = ball;
        RegisterHit();
    }

    /// <summary>Switches everything over, whoever hit it and however short ago.</summary>
    public void RegisterHit()
    {
        PhysWorld? world = Managers.physLibManager.world;
        foreach (ZonklePhysicsComponent thing in _toggleables.Where(IsOnBoard)) thing.Toggle(world);
        _toggleState = !_toggleState;
        ShowState();
        (_toggleState ? stateImageDefault : stateImageAlternate).Pop(0.3f);
        if (effectTemplate is not null) Managers.effectManager.PlayParticleEffect(effectTemplate, Node.Position);
    }

    /// <summary>False for things that a touch has yet to bring: they aren't switched, and appear as the level has them.</summary>
    private static bool IsOnBoard(ZonklePhysicsComponent thing) => thing.Alive() is { Node.ActiveInTree: true };

    private void ShowState()
    {
        stateImageDefault.SetActive(_toggleState);
        stateImageAlternate.SetActive(!_toggleState);
    }

    // Handlers

    private void OnPegRemoved(Peg peg) => _toggleables.Remove(peg);

    /// <summary>
    /// At the start of the finale a lighthouse in its first state clears the way by switching everything off. From then
    /// on balls switch nothing.
    /// </summary>
    private void OnFeverModeChanged(FeverManager.Mode mode)
    {
        if (mode == FeverManager.Mode.Inactive) return;
        _feverActive = true;
        if (!_toggleState) return;
        _toggleState = false;
        PhysWorld? world = Managers.physLibManager.world;
        foreach (ZonklePhysicsComponent thing in _toggleables.Where(IsOnBoard)) thing.ForceToggleState(false, world);
        ShowState();
    }

    // Physics

    public override void CreatePhysicsObject(PhysWorld world)
    {
        if (PlaceCircle(world, out PhysShapeCircle drum)) Bumper.MakeSpringy(drum, restitution, rolly);
    }

    // Snapshots

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(_toggleState);
    }

    public override void Deserialize(BinaryReader reader)
    {
        base.Deserialize(reader);
        _toggleState = reader.ReadBoolean();
        ShowState();
    }
}
