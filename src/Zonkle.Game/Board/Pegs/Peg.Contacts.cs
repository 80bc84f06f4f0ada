using Zonkle.Game.Board.Physics;
using Zonkle.Physics;
using Zonkle.Progress.Save;

namespace Zonkle.Game.Board.Pegs;

/// <summary>What a contact does, and the shape that takes it.</summary>
public sealed partial class Peg
{
    public override void OnCollision(PhysShape? physShape)
    {
        if (isIndestructible || !_collisionsEnabled) return;

        if (IsArmored)
        {
            if (IsArmorDelayActiveForThisCollision(physShape)) return;
            if (_spiderWeb is not null) Managers.soundManager.SpiderWebbedPegHit(Node);
            SetArmored(GetNextArmorState(_currentArmorState), true);
            Managers.pegManager.ArmoredPegTouched();
            Managers.soundManager.RespondToArmoredPegHitByBall(this, physShape);
            if (_type != Type.Default || Managers.masterPowersManager.FindActive(static power => power.lightsArmouredPegs) is null) return;
        }
        if (_wasArmored && !IsArmored)
        {
            if (IsArmorDelayActiveForThisCollision(physShape))
            {
                Managers.pegManager.ArmoredPegTouched();
                return;
            }
            _wasArmored = false;
        }
        if (_touched) return;

        _touched = true;
        Managers.soundManager.RespondToPegHitByBall(this, physShape, _wasArmored);
        PlayHitAnimation();
        SpawnPulse(false);
        // First, since it may bring more orange pegs when this is the last one.
        if (activateOnTouch is not null) Activate(activateOnTouch);
        Managers.pegManager.PegTouched(this, physShape);
        if (isSecretPeg) FindSecret();
        if (crumbleOnTouch) _crumbleDelayTimeRemaining = crumbleOnTouchDelay;
        if (IsBonusPeg) Managers.minigameManager.SetShouldActivateMinigame(true);
    }

    /// <summary>What appears belongs to the board at once, also in the middle of a shot.</summary>
    private static void Activate(Node things)
    {
        if (things.ActiveSelf) return;
        things.SetActive(true);
        foreach (ZonklePhysicsComponent thing in things.GetAllBelow<ZonklePhysicsComponent>())
        {
            thing.MarkDirty();
            if (thing is not Peg peg) continue;
            peg.EnsureStarted();
            Managers.pegManager.PegAppears(peg);
        }
    }

    /// <summary>Hits the peg without a ball. Once lit, it is cleared after the delay; with a delay of 0 it waits for the other lit pegs.</summary>
    public void HitAndClear(int hits, float crumbleDelay)
    {
        if (isIndestructible) return;
        for (int hit = 0; hit < hits && !_touched; hit++) OnCollision(null);
        if (_touched && _crumbleDelayTimeRemaining <= 0f) _crumbleDelayTimeRemaining = crumbleDelay;
    }

    // Shape

    public override void CreatePhysicsObject(PhysWorld world)
    {
        EnsureStarted();
        if (isBrick) CreateBrickShape(world);
        else CreateCircleShape(world);
        SetPhysicsProperties();
    }

    public override void ForceToggleState(bool state, PhysWorld? world)
    {
        base.ForceToggleState(state, world);
        EnsureStarted();
        RefreshAlpha();
        BuildBrick(false);
    }

    private void CreateCircleShape(PhysWorld world)
    {
        if (_physShape is PhysShapeCircle circle) world.AddShape(circle);
        else _physShape = circle = world.CreateShape_Circle(false);
        circle.SetUserData(this);
        circle.SetRadius(_sphereCollider!.WorldRadius);
        Vector3 position = Node.Position;
        circle.SetPos(position.X, position.Y);
    }

    private void SetPhysicsProperties()
    {
        _shouldSetPhysicsProperties = false;
        if (_physShape is null) return;
        _physShape.SetRestitution(IsArmored ? armoredRestitution[(int)_currentArmorState] : restitution);
        _physShape.SetRolly(IsArmored ? armoredRolly[(int)_currentArmorState] : rolly);
    }

    private void FindSecret()
    {
        // On a refilling board the peg comes back, and must not hide the secret again.
        isSecretPeg = false;
        LevelManager levels = SharedManagers.levelManager;
        string level = levels.GetFirstLevelInSeries(Host.Scenes.CurrentName) ?? Host.Scenes.CurrentName;
        PersistedDataManager.instance.MarkSecretPegFoundOnLevel(level, true);
        SharedManagers.Find<IAchievementCounter>().ProcessGenericAchievements();
        Managers.pegManager.ShowSecretPegAnimation(Node.Position);
    }
}
