namespace Zonkle.Services;

/// <summary>Opens a web page as soon as it is created.</summary>
public sealed class GotoWebsiteOnActivate : Component
{
    public string url = "";

    public override void OnCreate() => Platform.OpenAddress(url);
}
