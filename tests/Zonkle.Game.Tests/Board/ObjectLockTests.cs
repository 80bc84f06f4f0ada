/*
 * Checks that a hold on an ObjectLock ends together with the task that took it, however that task
 * ends. The task keeps the hold in a using declaration, so release depends on the task system
 * disposing the enumerator when it is cut short.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Tasks;
using Zonkle.Game.Board;

namespace Zonkle.Game.Tests.Board;

public sealed class ObjectLockTests
{
    /// <summary>A hold that nobody gives back would never let the player fire again.</summary>
    [Theory]
    [InlineData("ends")]
    [InlineData("fails")]
    [InlineData("is stopped")]
    [InlineData("has its node switched off")]
    [InlineData("has its node destroyed")]
    [InlineData("loses its scene")]
    public void A_task_holds_the_shot_open_until_it(string what)
    {
        // The second scene is there only to replace the first.
        using var game = new TestGame(("here", TestGame.EmptyScene), ("there", TestGame.EmptyScene));
        game.Load("here");
        var shot = new ObjectLock();
        Owner owner = game.Host.Scenes.Create("Owner").Add<Owner>();
        TaskHandle task = owner.StartTask(HoldOpen());
        // Shorter than the 0.3 seconds below, so the task is still waiting; after the second run
        // 0.4 seconds have passed.
        game.Run(0.2f);
        Assert.True(shot.IsLocked());
        // "ends" and "fails" need no case here, as the task gets there by itself.
        switch (what)
        {
            case "is stopped": task.Stop(); break;
            case "has its node switched off": owner.Node.SetActive(false); break;
            case "has its node destroyed": game.Host.Destroy(owner.Node); break;
            case "loses its scene": game.Load("there"); break;
        }
        game.Run(0.2f);
        Assert.False(shot.IsLocked());

        IEnumerator<Wait> HoldOpen()
        {
            using IDisposable openShot = shot.Hold();
            // With 100 seconds the task can't finish within the test, so only the interruption can
            // release the lock.
            yield return Wait.Seconds(what is "ends" or "fails" ? 0.3f : 100f);
            if (what == "fails") throw new InvalidOperationException("bang");
        }
    }

    private sealed class Owner : Component;
}
