/*
 * Checks that a dead or absent network is refused with its own alert, while a 3G connection passes
 * silently.
 */
using Zonkle.Live;
using Zonkle.Progress.Texts;

namespace Zonkle.Game.Tests;

public sealed class NetworkHelperTests
{
    [Theory]
    [InlineData(EPlatform_Network_Status.Network_Status_Dead, false, "ConnectionErrorSlowNetwork")]
    [InlineData(EPlatform_Network_Status.Network_Status_None, false, "ConnectionErrorNoNetwork")]
    [InlineData(EPlatform_Network_Status.Network_Status_OK_3G, true, null)]
    public void A_missing_network_is_told(EPlatform_Network_Status status, bool connected, string? key)
    {
        // The game comes first, since the alert queue and the texts are reached through static
        // instances; the test device then replaces its platform.
        using var game = new TestGame();
        Platform.Use(new TestDevice { Network = status });
        Assert.Equal(connected, NetworkHelper.CheckForActiveNetworkConnection(null));
        Assert.Equal(key is null ? [] : [LocalizationManager.GetInstance().GetLocalizedString(key)], AlertQueue.Instance.Open.Select(alert => alert.Text));
    }
}
