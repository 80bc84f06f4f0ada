/*
 * Checks when a demanded minimum version raises an alert, and what the button of that alert does.
 * Demand writes tunables with the version and the address, builds the two managers and reports the
 * tunables as loaded; the tests then look into the alert queue. The network is off, so the
 * document written here is the one that counts, and the test device records the addresses opened.
 */
using Zonkle.Progress.Tunables;

namespace Zonkle.Game.Tests.Tunables;

public sealed class AppInfoManagerTests : IDisposable
{
    private readonly TestDevice _device = new() { Network = EPlatform_Network_Status.Network_Status_None };
    private readonly TestGame _game = new(hasOwnContent: true);

    public AppInfoManagerTests()
    {
        _game.Write("tunables/defaultTunableDataVersion.txt", "1");
        Platform.Use(_device);
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("3.3.4", false)]
    [InlineData("3.3.5", true)]
    [InlineData("3.4", true)]
    [InlineData("3.2.9", false)]
    [InlineData("4", true)]
    [InlineData("3.3.4.0", false)]
    [InlineData("3.3.4.2", true)]
    [InlineData("3.x.9", false)]
    [InlineData("0", false)]
    public void The_demanded_version_decides_about_the_alert(string minimum, bool alert)
    {
        Demand(minimum, "https://zonkle.example/get");
        Assert.Equal(alert, AlertQueue.Instance.Open.Count == 1);
    }

    [Theory]
    [InlineData("https://zonkle.example/get", true)]
    [InlineData("file:///usr/bin/true", false)]
    [InlineData("calculator:", false)]
    [InlineData("", false)]
    public void The_button_opens_web_pages_only(string address, bool opened)
    {
        Demand("9", address);
        Alert alert = AlertQueue.Instance.Open.Single();
        // Cancelling doesn't get rid of this alert.
        AlertQueue.Instance.Cancel(alert);
        Assert.Single(AlertQueue.Instance.Open);
        AlertQueue.Instance.Accept(alert);
        // Accepting opens nothing at once; the page opens while the following frames run.
        Assert.Empty(_device.Opened);
        _game.Run(0.1f);
        Assert.Equal(opened ? [address] : [], _device.Opened);

        // Leaving the game and coming back, even twice, must end with one alert and not a pile of
        // them.
        for (int i = 0; i < 2; i++)
        {
            _game.Host.NotifyFocus(false);
            _game.Host.NotifyFocus(true);
        }
        Assert.Single(AlertQueue.Instance.Open);
    }

    private void Demand(string minimum, string address)
    {
        _game.Write(
            "tunables/defaultTunableData.json",
            $$"""{ "version": "1", "appMinVersion_android": "{{minimum}}", "appUpdateURL_row": "{{address}}" }""");
        var globals = _game.Host.Scenes.Create("Globals");
        var tunables = globals.Add<ServerTunablesManager>();
        globals.Add<AppInfoManager>();
        // Called by hand once AppInfoManager is there, so that the alert is decided without a
        // frame being run.
        tunables.TunablesLoaded(ServerTunablesManager.TunablesSource.Cache);
    }
}
