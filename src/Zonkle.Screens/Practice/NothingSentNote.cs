namespace Zonkle.Screens.Practice;

/// <summary>A note that nothing is sent anywhere: it is there only where no server is named that something could go to.</summary>
public sealed class NothingSentNote : Component
{
    public override void OnCreate() => Node.SetActive(!ServiceSettings.NamesServer);
}
