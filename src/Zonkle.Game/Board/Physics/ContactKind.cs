namespace Zonkle.Game.Board.Physics;

/// <summary>What a board object is to the sound of a contact; None is never heard that way.</summary>
public enum ContactKind
{
    None,
    Ball,
    Peg,
    Blocker,
    Bucket,
    ExplodingBarrel,
    FirePit,
    TimeBomb,
    DroppableThing,
    Baddie,
    ToggleButton,
    Spider,
    EggHatcher,
    SlimeDrop,
}
