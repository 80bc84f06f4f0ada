namespace Zonkle.Game.Masters;

/// <summary>The long guide of the boss.</summary>
public sealed class EvilSuperGuide : SuperGuide
{
    public override GuideReach GetReach(Shooter cannon) => new(cannon.evilOrvikTrailTimeLimit, cannon.evilOrvikTrailMaxCollisions, ShowsSlides: false, IsExact: false);
}
