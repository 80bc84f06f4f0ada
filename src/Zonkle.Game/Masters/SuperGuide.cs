using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Board.Pegs;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>The first Master's power: while it is active the cannon shows the long guide.</summary>
public class SuperGuide : MasterPower, ABTestable
{
    private const string ABTestVariableSuperGuideShotCount = "super_guide_shot_count";
    private const int MinTurnsActive = 1;

    public GuideReach reach = new();

    public override bool hidesSuperGuide => true;

    public override void OnCreate() => SharedManagers.abTestManager.RegisterTestable(this);

    public override void OnDestroy() => SharedManagers.abTestManager.UnregisterTestable(this);

    /// <summary>When the green peg is hit early in the flight, a rest of the everyday guide is still there. It would be drawn as a long one.</summary>
    public override void ActivationSetup(Peg? activatingPeg, PhysShape? activatingCollider) => Managers.objectRegistry.activeShooter.GetSimulationPath().Clear();

    public override void DrawGuide(GuideRenderer guide, in GuidePath path, bool isOverlay) => guide.DrawSuperGuide(customGuideParams, path);

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue(ABTestVariableSuperGuideShotCount, out string? value))
            ABTestManager.TryConvertValueAbsolute(value, ref numberOfTurnsActive, MinTurnsActive);
    }
}
