using Zonkle.Game.Board.Physics;
using Zonkle.Physics;

namespace Zonkle.Game.Presentation.Audio;

/// <summary>The sounds of two things that knock together, chosen by what both are.</summary>
public sealed partial class SoundManager
{
    /// <summary>Softer contacts aren't heard.</summary>
    private const float LeastImpact = 0.2f;

    /// <summary>Things that roll over pegs touch them all the time: of these contacts only harder ones are heard.</summary>
    private const float LeastImpactOnPeg = 0.5f;

    /// <summary>A new contact in the physics world.</summary>
    public void HandleCollision(PhysShape collider, PhysShape collidee, float impactParameter)
    {
        if (impactParameter < LeastImpact) return;
        var first = collider.GetUserData() as ZonklePhysicsComponent;
        var second = collidee.GetUserData() as ZonklePhysicsComponent;
        if (first is null || second is null) return;
        (ContactKind a, ContactKind b) = (first.contactKind, second.contactKind);
        if (b == ContactKind.Blocker || (b == ContactKind.Peg && (a == ContactKind.Ball || impactParameter < LeastImpactOnPeg))) return;
        if ((a, b) is (ContactKind.EggHatcher, ContactKind.Ball) or (ContactKind.Ball, ContactKind.EggHatcher)) UpdateLevelObjectives(ObjectiveType.EggHatcher);

        if (ContactEvent(a, b) is not { } name) return;
        Host.Sound.SetParameter("ImpactForce", impactParameter);
        // A barrel is the one that sounds, whatever it meets, except for a bomb.
        PostAt(name, a == ContactKind.ExplodingBarrel && b != ContactKind.TimeBomb ? first.Node : second.Node);
    }

    /// <summary>Null for pairs without a sound, and for those that have one of their own.</summary>
    private static string? ContactEvent(ContactKind a, ContactKind b) => (a, b) switch
    {
        (ContactKind.Ball, ContactKind.Spider) => "Play_Ball_Hit_Spider",
        (ContactKind.Ball, ContactKind.ToggleButton) => "Play_Ball_Hit_Toggle_Button",
        (ContactKind.Ball, ContactKind.Baddie) => "Play_Ball_Hit_Baddie",
        (ContactKind.Ball, ContactKind.DroppableThing) => "Play_Ball_Hit_Gem",
        (ContactKind.Ball, ContactKind.TimeBomb) => "Play_Ball_Hit_Time_Bomb",
        (ContactKind.EggHatcher, ContactKind.ExplodingBarrel) => "Play_Egg_Hit_Exploding_Barrel",
        (ContactKind.EggHatcher, ContactKind.FirePit) => "Play_Egg_Hit_Fire_Pit",
        (ContactKind.EggHatcher, ContactKind.TimeBomb) => "Play_Egg_Hit_Time_Bomb",
        (ContactKind.EggHatcher, ContactKind.Bucket) => "Play_Egg_Hit_Bucket",
        (ContactKind.EggHatcher, ContactKind.Peg) => "Play_Egg_Hit_Peg",
        (ContactKind.DroppableThing, ContactKind.ExplodingBarrel) => "Play_Gem_Hit_Exploding_Barrel",
        (ContactKind.DroppableThing, ContactKind.FirePit) => "Play_Gem_Hit_Fire_Pit",
        (ContactKind.DroppableThing, ContactKind.EggHatcher) => "Play_Gem_Hit_Egg",
        (ContactKind.DroppableThing, ContactKind.DroppableThing) => "Play_Gem_Hit_Gem",
        (ContactKind.DroppableThing, ContactKind.TimeBomb) => "Play_Gem_Hit_Time_Bomb",
        (ContactKind.DroppableThing, ContactKind.Bucket) => "Play_Gem_Hit_Bucket",
        (ContactKind.DroppableThing, ContactKind.Ball) => "Play_Ball_Hit_Gem",
        (ContactKind.DroppableThing, ContactKind.Peg) => "Play_Gem_Hit_Peg",
        (ContactKind.ExplodingBarrel, ContactKind.ExplodingBarrel) => "Play_Exploding_Barrel_Hit_Exploding_Barrel",
        (ContactKind.ExplodingBarrel, ContactKind.DroppableThing) => "Play_Gem_Hit_Exploding_Barrel",
        (ContactKind.ExplodingBarrel, ContactKind.TimeBomb) => "Play_Exploding_Barrel_Hit_Time_Bomb",
        (ContactKind.ExplodingBarrel, ContactKind.Bucket) => "Play_Exploding_Barrel_Hit_Bucket",
        (ContactKind.ExplodingBarrel, ContactKind.Peg) => "Play_Exploding_Barrel_Hit_Peg",
        (ContactKind.SlimeDrop, ContactKind.Peg) => "Play_Gumbrel_Slime_Drop_Hit_Peg",
        _ => null,
    };
}
