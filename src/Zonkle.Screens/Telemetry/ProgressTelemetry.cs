/*
 * Turns events of the A/B tests, the tutorial and the challenges into reports. OnCreate subscribes
 * the handlers: some send an event at once, the others only store values in the shared telemetry
 * fields, which go out with the next player data. It should run once, as a second run would double
 * each handler.
 */
using Zonkle.Live.Challenges;
using Zonkle.Screens.Lessons;

namespace Zonkle.Screens.Telemetry;

/// <summary>Reports lessons, the day's challenges and the A/B tests that the player takes part in.</summary>
public sealed class ProgressTelemetry : Component
{
    private const string Progress = "2644";
    private const string Challenge = "2657";

    private static ChallengeManager Challenges => SharedManagers.challengeManager;

    public override void OnCreate()
    {
        // Underscores are taken out of the names because one separates them: "Egg Net" and "a_b"
        // become "EggNet_ab".
        SharedManagers.abTestManager.OnReceivedData += static () =>
            MetricsManager.Round.telemetry_abti = string.Join('_', SharedManagers.abTestManager.takenTests.Select(static test => test.Replace(" ", "").Replace("_", "")));
        TutorialHandler.OnStep += static step =>
            MetricsManager.SendQZDPCustomEvents(Progress, "FUNNEL_PROGRESS", MetricsManager.Player.telemetry_ldn, $"tutorial_step_{step}", "", "", "", false);
        Challenges.OnProgressMade += ProgressMade;
        Challenges.OnPrizeWon += static () => MetricsManager.SendQZDPCustomEvents(Challenge, "map", "", "true", $"{Challenges.GetSpinsRemaining()}", "", "", false);
    }

    private static void ProgressMade()
    {
        PlayerTelemetry player = MetricsManager.Player;
        foreach ((int i, ChallengeManager.ChallengeDefinition challenge) in Challenges.todaysChallenges.Index())
        {
            // The cast avoids a division of whole numbers. Progress of 0 gives 0, and 3 of 10
            // gives 0.3, rounded up to 1.
            int part = (int)MathF.Ceiling((float)ChallengeManager.GetProgressForChallenge(challenge) / challenge.amount);
            // Challenges after the fifth are passed over.
            switch (i)
            {
                case 0: player.telemetry_chl1 = part; break;
                case 1: player.telemetry_chl2 = part; break;
                case 2: player.telemetry_chl3 = part; break;
                case 3: player.telemetry_chl4 = part; break;
                case 4: player.telemetry_chl5 = part; break;
            }
        }
    }
}
