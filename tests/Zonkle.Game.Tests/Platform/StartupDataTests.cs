/*
 * Counts how often Initialize calls back, to show that entering the game is delayed by missing
 * data only the first time, and for ten seconds at most.
 */
using Zonkle.Game.App;

namespace Zonkle.Game.Tests.Platform;

/// <summary>How long the way into the game waits for the platform's start-up data.</summary>
public sealed class StartupDataTests : IDisposable
{
    private readonly TestGame _game = new(("empty", TestGame.EmptyScene));

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("", "", 0f)]
    [InlineData("offline", "true", 0f)]
    [InlineData("answers.startup", "missing", 10f)]
    public void The_game_waits_for_missing_data_once_and_not_for_ever(string setting, string value, float seconds)
    {
        ServiceSettings.Set(setting, value);
        _game.Load("empty");
        int entered = 0;
        SharedManagers.tavrinClientSideManager.Initialize(() => entered++);
        // Stops half a second short of the limit, at 9.5 seconds, where nothing may have happened;
        // the next second passes it.
        if (seconds > 0f) _game.Run(seconds - 0.5f);
        Assert.Equal(seconds > 0f ? 0 : 1, entered);
        _game.Run(1f);
        Assert.Equal(1, entered);

        // A second call enters at once, even if the data never came.
        SharedManagers.tavrinClientSideManager.Initialize(() => entered++);
        Assert.Equal(2, entered);
    }
}
