namespace Zonkle.Game.Board.Physics;

/// <summary>What kind of thing a board object is, for the sound when something knocks against it. None makes no such sound.</summary>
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
