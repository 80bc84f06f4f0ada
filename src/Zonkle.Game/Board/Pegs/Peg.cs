namespace Zonkle.Game.Board.Pegs;

/// <summary>A peg or a brick.</summary>
public sealed partial class Peg : ZonklePhysicsComponent
{
    public enum Type { Default = 0, Red = 1, Green = 2, Purple = 3, Bonus = 4 }

    public enum ArmorType
    {
        None = -1,
        Goop = 0,
        HalfArmor = 1,
        GoopedHalfArmor = 2,
        FullArmor = 3,
        GoopedFullArmor = 4,
        Webbed = 5,
        WebbedGoop = 6,
        WebbedHalfArmor = 7,
        WebbedGoopedHalfArmor = 8,
        WebbedFullArmor = 9,
        WebbedGoopedFullArmor = 10,
    }

    public enum AllowedState { Allowed = 0, Disallowed = 1, Forced = 2 }

    public enum BrickStyle { Normal = 0, Gold = 1, Silver = 2, Stone = 3, Wood = 4 }

    public enum PegGroup { None = 0, A = 1, B = 2, C = 3, D = 4 }

    public override SerializableType serializableType => isBrick ? SerializableType.Brick : SerializableType.Peg;

    public Type type { get; set; }

    public bool isBrick { get; private set; }

    public bool isIndestructible;

    /// <summary>The armour that the peg began with.</summary>
    public ArmorType armorType;

    public bool IsArmored => GetArmorType() != ArmorType.None;

    public bool IsRemoved { get; private set; }

    public bool IsTouched() => false;

    public bool IsVisible { get; private set; } = true;

    public void SetVisible(bool isVisible) => IsVisible = isVisible;

    public void SpawnPulse(bool beingRemoved) { }

    public ArmorType GetArmorType() => ArmorType.None;
}
