using Zonkle.Game.Board.Cannon;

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

    public override void DrawGuide(GuideRenderer guide, in GuidePath path, bool isOverlay) => guide.DrawSuperGuide(customGuideParams, path);

    public string? GetABTestResourceID() => null;

    public void ApplyABTestVariables(Dictionary<string, string> variables)
    {
        if (variables.TryGetValue(ABTestVariableSuperGuideShotCount, out string? value))
            ABTestManager.TryConvertValueAbsolute(value, ref numberOfTurnsActive, MinTurnsActive);
    }
}
