namespace Zonkle.Game.Presentation;

/// <summary>A button that takes its clicks and does nothing with them.</summary>
public sealed class OptionsButton : Component
{
    public override void OnStart() => Node.Require<TouchItem>().Clicked += OnClick;

    private static void OnClick() { }
}
