namespace Zonkle.Game.Masters;

/// <summary>
/// The kinds of goods. Names and numbers stand in saves and tunables. Plays with a new Master have a number that his
/// template gives them; other new goods take one from 1000 on.
/// </summary>
[Within(29, 999)]
public enum StoreItemID
{
    Unknown = 0,
    MoreLives = 1,
    MoreBalls = 2,
    ExtraPurplePeg = 3,
    ExtraGreenPeg = 4,
    TimeBombExtender = 5,
    RingOfFire = 6,
    SuperGuide = 7,
    SuperMaster = 8,
    RainbowBall = 9,
    CrewGateA = 10,
    CrewGateB = 11,
    BossRebattle = 12,
    MoreBallsPointOfLoss = 13,
    EggNet = 14,
    UnlimitedLives = 15,
    Coins = 16,
    LightningStrike = 17,
    PyroBall = 18,
    CreditOrvik = 19,
    CreditKasso = 20,
    CreditMirel = 21,
    CreditZuffet = 22,
    CreditTavela = 23,
    CreditGumbrel = 24,
    CreditFizzet = 25,
    CreditRuckel = 26,
    CreditHummo = 27,
    CreditOriel = 28,
}
