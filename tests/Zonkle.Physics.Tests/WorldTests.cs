/*
 * Sets up a few shapes in an Arena, steps its world once or a few times, and checks which contacts
 * are reported, to whom and in which order. Owners write what they hear into one journal, while
 * NewContact and the collision list show the world's own view. The last two tests step a single
 * ball with UpdateOneBall, the preview, which must find contacts without telling anyone.
 */
namespace Zonkle.Physics.Tests;

public class WorldTests
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so the journal starts out empty.
    /// </summary>
    private readonly List<string> _journal = [];

    [Fact]
    public void The_other_side_hears_of_a_contact_before_the_ball()
    {
        var arena = new Arena();
        PhysShapeCircle peg = arena.Peg(0f, 0f);
        peg.SetUserData(new RecordingOwner(_journal, "peg"));
        PhysShapeCircle ball = arena.Ball(0f, 0.45f, 0f, -10f);
        ball.SetUserData(new RecordingOwner(_journal, "ball") { IsBall = true });
        arena.World.UpdateWorld(Arena.Step);
        // A line names the owner that heard and then the one it met. The peg is told first, and
        // the contact is listed once, with the ball in front.
        Assert.Equal(["peg by ball", "ball by peg"], _journal);
        Assert.Equal([new CollisionInfo(ball, peg)], arena.World.GetCollisionInfoList());
    }

    /// <summary>
    /// Neither owner says it is a ball. If just the line handles collisions, both sides are told,
    /// hence 2 reports and not 1.
    /// </summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 2)]
    public void Two_things_meet_unheard_unless_one_handles_collisions(bool handles, int reports)
    {
        var arena = new Arena();
        arena.Line(-1f, 0f, 1f, 0f).SetUserData(new RecordingOwner(_journal, "line") { CanHandleCollisions = handles });
        arena.Ball(0f, 0.3f, 0f, -10f).SetUserData(new RecordingOwner(_journal, "egg"));
        arena.World.UpdateWorld(Arena.Step);
        Assert.Equal(reports, _journal.Count);
    }

    [Fact]
    public void A_lasting_contact_sounds_once_and_a_new_one_again()
    {
        // Strong gravity presses the resting ball onto the floor at each step, so that the contact
        // lasts.
        var arena = new Arena(gravity: 40f);
        int sounds = 0;
        arena.World.NewContact += (_, _, _) => sounds++;
        PhysShapeLine floor = arena.Line(-5f, 0f, 5f, 0f);
        PhysShapeCircle ball = arena.Ball(0f, 0.2f, 0f, 0f);
        for (int i = 0; i < 5; i++)
            arena.World.UpdateWorld(Arena.Step);
        Assert.Equal(1, sounds);

        // One step without the floor ends the contact; the next touch then counts as new.
        floor.SetCollidable(false);
        arena.World.UpdateWorld(Arena.Step);
        floor.SetCollidable(true);
        arena.World.UpdateWorld(Arena.Step);
        Assert.Equal(2, sounds);

        // A world that hasn't seen these two touch must treat their contact as new, whatever the
        // first one remembers. No force is set on it here, so the ball gets its own speed towards
        // the floor.
        var next = new PhysWorld();
        next.NewContact += (_, _, _) => sounds++;
        next.AddShape(floor);
        next.AddShape(ball);
        ball.SetPos(0f, 0.2f);
        ball.SetVelocity(0f, -1f);
        next.UpdateWorld(Arena.Step);
        Assert.Equal(3, sounds);
    }

    [Fact]
    public void A_handler_may_take_the_ball_out_of_the_world()
    {
        // The ball starts between two pegs that share one owner. The first report takes it out of
        // the world in the middle of the step, and the other peg must then stay silent: one line
        // in the journal, not two.
        var arena = new Arena();
        PhysShapeCircle ball = arena.Ball(0f, 0f, 20f, 0f);
        var owner = new RecordingOwner(_journal, "peg") { Touched = () => arena.World.RemoveShape(ball) };
        arena.Peg(-0.41f, 0f).SetUserData(owner);
        arena.Peg(0.41f, 0f).SetUserData(owner);
        arena.World.UpdateWorld(Arena.Step);
        Assert.Single(_journal);
        Assert.DoesNotContain(ball, arena.World.GetActiveShapes());
    }

    [Fact]
    public void Overlapping_balls_meet_once_whichever_was_added_first()
    {
        var arena = new Arena();
        PhysShapeCircle older = arena.Ball(0f, 0f, 0f, 0f);
        PhysShapeCircle younger = arena.Ball(0.3f, 0f, 0f, 0f);
        // Removing and adding it again puts the older ball behind the younger one. The overlap
        // must still give one entry, not one from each side, and the older ball comes first in it.
        arena.World.RemoveShape(older);
        arena.World.AddShape(older);
        arena.World.UpdateWorld(Arena.Step);
        Assert.Equal([new CollisionInfo(older, younger)], arena.World.GetCollisionInfoList());
    }

    [Fact]
    public void A_preview_reports_nothing_but_collects_what_it_touches()
    {
        var arena = new Arena(gravity: 2f);
        arena.World.SetForce("wind", new DromVector2(1f, 0f));
        var peg = new RecordingOwner(_journal, "peg");
        arena.Peg(0f, -1f).SetUserData(peg);
        PhysShapeCircle ball = arena.Ball(0f, 0f, 0f, -10f);
        var touched = new HashSet<IPhysOwner?>();
        Assert.False(arena.World.UpdateOneBall(Arena.Step, ball, out _, touched));
        // One step of 0.02 adds the wind, 1 * 0.02, and gravity, -2 * 0.02, to the velocity (0,
        // -10).
        Arena.Near(0.02f, -10.04f, ball.GetVelocity());
        // The preview returns true at the first contact. The check inside bounds the loop: a ball
        // that slips past the peg fails the test instead of falling forever.
        while (!arena.World.UpdateOneBall(Arena.Step, ball, out _, touched))
            Assert.True(ball.GetYPos() > -2f);
        Assert.Equal([peg], touched);
        // The peg's owner was collected but not told, and neither the collision list nor the frame
        // counter has moved.
        Assert.Empty(_journal);
        Assert.Empty(arena.World.GetCollisionInfoList());
        Assert.Equal(0, arena.World.physicsFrame);
    }

    [Fact]
    public void A_preview_names_the_place_of_the_first_contact()
    {
        var arena = new Arena(gravity: 2f);
        arena.Peg(0f, -1f);
        PhysShapeCircle ball = arena.Ball(0f, 0f, 0f, -10f);
        // The velocity changes before the position does: the first step moves by -10.04 * 0.02 =
        // -0.2008, the second by -10.08 * 0.02 = -0.2016, together -0.4024.
        foreach (float y in new[] { -0.2008f, -0.4024f })
        {
            Assert.False(arena.World.UpdateOneBall(Arena.Step, ball, out _, null));
            Arena.Near(0f, y, ball.GetPos());
        }
        // A free third step would end at -0.6048. The place of contact, -0.601, lies before that,
        // so it is found within the step and isn't just the step's end.
        Assert.True(arena.World.UpdateOneBall(Arena.Step, ball, out DromVector2 contact, null));
        Arena.Near(0f, -0.601f, contact);
    }
}
