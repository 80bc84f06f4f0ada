/*
 * Drives the bridge classes for tracking, sign-in and push messages and looks at what they leave
 * behind: an events file and a journal in the services folder, a callback or a status. Answers
 * arrive only while the game runs, so each test makes its call, runs the clock and then checks.
 * Inputs such as the stored consent or the answer of the Apple service are set before the call
 * that reads them.
 */
using Zonkle.Live;
using Zonkle.Progress;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Game.Tests;

/// <summary>What the game makes of the platform's library.</summary>
public sealed class LibraryUseTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(null, true)]
    [InlineData("True", true)]
    [InlineData("FALSE", false)]
    [InlineData("no", false)]
    public void What_the_player_said_about_sharing_holds_from_the_start(string? stored, bool isOn)
    {
        // Stored before the scene loads, since the choice has to hold from the start. With null
        // nothing is stored and sharing counts as on; "FALSE" shows that case does not matter, and
        // "no" turns it off as well.
        if (stored is not null) Platform.WriteDataToRegistry("TavrinTracking", stored);
        _game.Load("empty");
        TavrinBridge_Tracking tracking = TavrinBridge_Tracking.GetComponent();
        Assert.Equal((isOn, isOn), (tracking.IsEnabled(), tracking.IsPostEnabled()));

        // keyValue04 is null on purpose: the file must hold it as an empty string, not as null or
        // a missing key.
        tracking.LogEvent(TavrinBridge_TrackingOrvello.EVENT_ORVELLO_CUSTOM, new Dictionary<string, string?> { ["eventType"] = "2643", ["keyValue04"] = null });
        Assert.True(TavrinBridge_TrackingService.GetService().LogEvent("""{"core":{"en":"login"}}""").IsNull());
        _game.Run(16f);
        string eventsPath = Path.Combine(_game.DataFolder, "services", "events.jsonl");
        // Without consent not even an empty file may appear, so its existence is the test.
        Assert.Equal(isOn, File.Exists(eventsPath));
        if (isOn) Assert.Contains("""
            "type":"ORVELLOTRACKING::CUSTOM","data":{"eventType":"2643","keyValue04":""}}
            """, File.ReadAllText(eventsPath));
    }

    [Theory]
    [InlineData("login", true)]
    [InlineData("fail", false)]
    public void Only_an_answer_without_an_error_signs_in_with_Apple(string answer, bool isIn)
    {
        _game.Load("empty");
        ServiceSettings.Set("answers.apple", answer);
        var heard = new List<bool>();
        SharedManagers.gameServiceCenter.AppleSignInCallBack += heard.Add;
        SharedManagers.gameServiceCenter.SignInWithApple();
        _game.Run(0.2f);
        // Compares the whole list, so a callback that came twice or not at all would fail too, not
        // just a wrong value.
        Assert.Equal([isIn], heard);
        Assert.Equal(isIn, SharedManagers.gameServiceCenter.IsAppleSignedIn());
        SharedManagers.gameServiceCenter.SignOutApple();
        Assert.False(SharedManagers.gameServiceCenter.IsAppleSignedIn());
    }

    [Fact]
    public void The_device_is_registered_for_messages_once()
    {
        _game.Load("empty");
        Assert.False(TavrinBridge_PushQuib.GetComponent().getRegistrationStatus());
        SharedManagers.RegisterTavrinPushQuib(25);
        // The repeated call comes before the clock runs, while the first may still be under way;
        // the journal must show one registration all the same.
        SharedManagers.RegisterTavrinPushQuib(25);
        _game.Run(0.2f);
        Assert.True(TavrinBridge_PushQuib.GetComponent().getRegistrationStatus());
        Assert.Single(File.ReadAllLines(Path.Combine(_game.DataFolder, "services", "journal.txt")), line => line.Contains("push: registered"));

        string? token = null;
        // The name given to Start comes back as the token, through the callback and only after the
        // clock has run.
        TavrinBridge_PushQuib.GetComponent().Start("me", 0, false, (_, given) => token = given, null, null, null);
        _game.Run(0.2f);
        Assert.Equal("me", token);
        Assert.Empty(_game.Problems);
    }
}
