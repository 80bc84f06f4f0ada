namespace Zonkle.Game.Masters;

/// <summary>The long guide of the boss.</summary>
public sealed class EvilSuperGuide : SuperGuide;
