/*
 * Checks the order in which components are created, started, updated and destroyed, and how tasks
 * and time behave along the way. Diary writes a line for each step into a list that tests compare
 * as a whole, so an extra or misplaced call fails too. Counter, Repeater and Thrower are small
 * components for counting frames, starting a task and failing. The frame counts rest on Run going
 * at 60 frames a second.
 */
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Tasks;

namespace Zonkle.Engine.Tests.Scenes;

/// <summary>Writes down each step that it goes through.</summary>
public class Diary : Component
{
    /// <summary>
    /// Static, yet kept per host, so the lines of one test do not mix with those of another that
    /// has its own host.
    /// </summary>
    private static readonly PerHost<List<string>> OfThisTest = new(_ => []);


    /// <summary>
    /// Scene files set these two fields by name. A partner of "#b" becomes the Diary on the object
    /// with the id "b", even if that object comes later in the file.
    /// </summary>
    public string label = "";
    public Diary? partner;

    public static List<string> Lines => OfThisTest.Value;

    public override void OnCreate() => Lines.Add($"{label} create");

    public override void OnEnable() => Lines.Add($"{label} enable");

    public override void OnStart() => Lines.Add($"{label} start");

    public override void OnSceneLoaded(string sceneName) => Lines.Add($"{label} hears of {sceneName}");

    public override void OnDisable() => Lines.Add($"{label} disable");

    public override void OnDestroy() => Lines.Add($"{label} destroy");
}

/// <summary>
/// The lower order brings this diary's steps before those of a plain Diary, whatever their places
/// in the scene file.
/// </summary>
[ExecutionOrder(-10)]
public sealed class EarlyDiary : Diary;

public sealed class LifecycleTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_scene_is_whole_before_its_first_step_and_starts_in_its_stated_order()
    {
        _content.Write("scenes/test.json", """
            { "objects": [
              { "name": "A", "components": { "Diary": { "label": "a", "partner": "#b" } } },
              { "name": "B", "id": "b", "components": { "EarlyDiary": { "label": "b" } } },
              { "name": "C", "active": false, "components": { "Diary": { "label": "c" } } }
            ] }
            """);
        _content.Host.Scenes.LoadNow("test");
        _content.Run(0.1f);

        // Create and enable come as a pair for each component, then all hear of the scene, and
        // only then does the first one start. C is switched off and leaves no line.
        Assert.Equal(["b create", "b enable", "a create", "a enable", "b hears of test", "a hears of test", "b start", "a start"], Diary.Lines);
        Assert.Equal("b", _content.Host.Scenes.Find("A")!.Require<Diary>().partner!.label);

        Diary.Lines.Clear();
        _content.Host.Scenes.Find("C")!.SetActive(true);
        // Both steps happen inside SetActive. The start is still missing because no frame has run
        // since.
        Assert.Equal(["c create", "c enable"], Diary.Lines);
    }

    [Fact]
    public void A_new_scene_takes_the_place_of_all_but_the_survivors_and_a_missing_one_of_nothing()
    {
        SceneManager scenes = _content.Host.Scenes;
        _content.Write("scenes/test.json", """{ "objects": [ { "name": "New", "components": { "Diary": { "label": "new" } } } ] }""");
        scenes.Create("Old").Add<Diary>(diary => diary.label = "old");
        Node survivor = scenes.Create("Survivor");
        survivor.Add<Diary>(diary => diary.label = "survivor");
        scenes.KeepAlive(survivor);
        _content.Run(0.02f);

        SceneLoad missing = scenes.LoadAsync("nowhere");
        // One load at a time: a second is refused while the first is pending, even though that one
        // is bound to fail.
        Assert.Throws<InvalidOperationException>(() => scenes.LoadAsync("test"));
        _content.Run(0.02f);
        Assert.NotNull(missing.Failure);
        Assert.NotNull(scenes.Find("Old"));

        Diary.Lines.Clear();
        SceneLoad load = scenes.LoadAsync("test");
        Assert.True(scenes.IsLoading);
        _content.Run(0.02f);
        Assert.True(load.IsDone && !scenes.IsLoading);
        // The old scene is gone before the new one is created. The survivor is not created or
        // enabled again, but it does hear of the new scene.
        Assert.Equal(["old disable", "old destroy", "new create", "new enable", "survivor hears of test", "new hears of test", "new start"], Diary.Lines);
    }

    [Fact]
    public void An_exception_ends_its_own_step_only()
    {
        Node node = _content.Host.Scenes.Create("Thrower");
        node.Add<Thrower>();
        Counter counter = node.Add<Counter>();
        _content.Run(0.05f);
        // 0.05 s are three frames. The thrower fails in each and is logged each time, and the
        // counter on the same node misses none.
        Assert.Equal(3, counter.Frames);
        Assert.Equal(3, _content.Written.Count);
        Assert.Contains("Thrower on 'Thrower'", _content.Written[0].Context!.ToString());
    }

    [Fact]
    public void A_destroyed_node_is_gone_for_askers_at_once_and_for_itself_at_the_end_of_the_frame()
    {
        Node node = _content.Host.Scenes.Create("Ball");
        Diary diary = node.Add<Diary>(d => d.label = "x");
        Diary.Lines.Clear();

        _content.Host.Destroy(node);
        // Alive answers null straight after Destroy, while the component's own last steps wait for
        // the frame to run.
        Assert.Null(diary.Alive());
        Assert.Empty(Diary.Lines);

        _content.Run(0.02f);
        Assert.Equal(["x disable", "x destroy"], Diary.Lines);
        Assert.Null(_content.Host.Scenes.Find("Ball"));
    }

    [Fact]
    public void Tasks_run_their_first_stretch_at_once_and_die_with_their_node_switched_off()
    {
        Diary diary = _content.Host.Scenes.Create("Owner").Add<Diary>();
        var steps = new List<int>();
        diary.StartTask(Steps());
        // The first wait is already fulfilled, so the task runs through it to the second step
        // before StartTask returns.
        Assert.Equal([1, 2], steps);

        _content.Run(0.5f);
        Assert.Equal([1, 2, 3], steps);

        // The task is now about 0.1 s into its last wait of 1 s. Switching the node on again must
        // not revive it, or the two seconds below would add step 4.
        diary.Node.SetActive(false);
        diary.Node.SetActive(true);
        _content.Run(2f);
        Assert.Equal([1, 2, 3], steps);

        IEnumerator<Wait> Steps()
        {
            steps.Add(1);
            yield return Wait.Until(() => true);
            steps.Add(2);
            yield return Wait.Seconds(0.4f);
            steps.Add(3);
            yield return Wait.Seconds(1f);
            steps.Add(4);
        }
    }

    [Fact]
    public void While_the_game_is_paused_only_real_seconds_go_by()
    {
        Diary diary = _content.Host.Scenes.Create("Owner").Add<Diary>();
        _content.Host.Clock.TimeScale = 0f;
        TaskHandle real = diary.StartTask(Once(Wait.RealSeconds(0.4f))), game = diary.StartTask(Once(Wait.Seconds(0.4f)));
        // The checks fall at 0.3 and 0.5 s of real time, on either side of the 0.4 s wait. Game
        // time stands still, so the other task never gets there.
        _content.Run(0.3f);
        Assert.False(real.IsDone);
        _content.Run(0.2f);
        Assert.True(real.IsDone);
        Assert.False(game.IsDone);

        static IEnumerator<Wait> Once(Wait wait)
        {
            yield return wait;
        }
    }

    [Fact]
    public void A_task_started_in_an_update_goes_on_in_the_next_frame()
    {
        Repeater repeater = _content.Host.Scenes.Create("Repeater").Add<Repeater>();
        _content.Run(1f / 60f);
        // The first stretch has run inside the update. Were the task also stepped later in the
        // same frame, this would be 2.
        Assert.Equal(1, repeater.Steps);
        _content.Run(2f / 60f);
        Assert.Equal(3, repeater.Steps);
    }

    [Fact]
    public void Fixed_steps_follow_game_time_and_rest_while_it_stands_still()
    {
        Counter counter = _content.Host.Scenes.Create("Counter").Add<Counter>();
        _content.Run(1f);
        // Fixed steps come every 0.02 s of game time, so one second holds 50 of them in 60 frames.
        // At time scale 0 the frames go on and the fixed steps do not.
        Assert.Equal(50, counter.FixedSteps);
        Assert.Equal(60, counter.Frames);

        _content.Host.Clock.TimeScale = 0f;
        _content.Run(1f);
        Assert.Equal(50, counter.FixedSteps);
        Assert.Equal(120, counter.Frames);
    }

    private sealed class Thrower : Component
    {
        public override void OnUpdate() => throw new InvalidOperationException("no good");
    }

    private sealed class Repeater : Component
    {
        private bool _isRunning;

        public int Steps { get; private set; }

        public override void OnUpdate()
        {
            // Lets a single task start, so Steps counts the stretches of one loop and not of a new
            // one for each frame.
            if (_isRunning) return;
            _isRunning = true;
            StartTask(Repeat());
        }

        private IEnumerator<Wait> Repeat()
        {
            while (true)
            {
                Steps++;
                yield return Wait.Frame;
            }
        }
    }

    private sealed class Counter : Component
    {
        public int FixedSteps { get; private set; }

        public int Frames { get; private set; }

        public override void OnFixedUpdate() => FixedSteps++;

        public override void OnUpdate() => Frames++;
    }
}
