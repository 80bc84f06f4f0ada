/*
 * Instantiates the real character templates and lets them play, blink and stand still. One test
 * goes through the template folder, so a new character is covered as soon as its file is there.
 * The others use a single character to follow a blink into the bones, a render queue into the
 * renderer, and the memory that idle frames allocate.
 */
using CustomBoneAnimation;
using Zonkle.Engine.Animation;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Presentation;

namespace Zonkle.Game.Tests.Presentation.Bones;

public sealed class CharacterTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_character_plays_each_of_its_clips_and_moods()
    {
        foreach (string path in Directory.GetFiles(Path.Combine(_game.Host.Content.Folder, "templates", "characters"), "*.json"))
        {
            Node node = _game.Host.Content.GetTemplate("characters/" + Path.GetFileNameWithoutExtension(path)).Instantiate();
            var player = node.Require<AnimationPlayer>();
            // Works on a copy of the states, so that playing them cannot disturb the loop.
            foreach (ClipState state in player.States.ToArray())
            {
                Assert.True(player.Play(state.Name));
                // Speed shortens a clip: 2 seconds at speed 2 take 1. The extra 0.1 carries it
                // past its end, so that late triggers fire too.
                _game.Run(state.Length / state.Speed + 0.1f);
            }
            var moods = node.Require<CharacterAnimation>();
            // `Play` returns a number that must lie between 0.5 and 10. Bosses are not asked for
            // moods.
            foreach (CharacterAnimation.State mood in Enum.GetValues<CharacterAnimation.State>())
                if (!moods.isBossCharacter) Assert.InRange(moods.Play(mood), 0.5f, 10f);
        }
        Assert.Empty(_game.Problems);
    }

    [Fact]
    public void A_blink_swaps_the_lids_and_opens_them_again_and_the_queue_reaches_what_is_drawn()
    {
        Node node = _game.Host.Content.GetTemplate("characters/orvik").Instantiate();
        var animation = node.Require<BoneAnimation>();
        int lid = Array.FindIndex(animation.mBoneSource, static bone => bone.boneName == "Lid Left");
        _game.Run(0.1f);
        TriggerFrameBone open = animation.GetLastTriggerFrameBone(lid)!;
        // At 1.52 seconds in all the lid must have had another trigger than the one noted at 0.1.
        _game.Run(1.42f);
        Assert.NotSame(open, animation.GetLastTriggerFrameBone(lid));

        var character = node.Require<CharacterAnimation>();
        character.SetRenderQueue(3111);
        Assert.Equal(3111, node.Require<SkinnedMeshRenderer>().Queue);
        // A queue of -1 gives the renderer its default back.
        character.SetRenderQueue(-1);
        Assert.Equal(Renderer.DefaultQueue, node.Require<SkinnedMeshRenderer>().Queue);
    }

    [Fact]
    public void Standing_there_and_blinking_allocates_nothing()
    {
        _game.Host.Scenes.Create("Camera").Add<Camera>();
        _game.Host.Content.GetTemplate("characters/orvik").Instantiate();
        // Lets first-time work finish before anything is measured.
        _game.Run(5f);
        // The runtime itself may allocate something once, when it compiles a method anew.
        Assert.Contains(0, Enumerable.Range(0, 3).Select(_ => AllocatedWhileStanding()));

        long AllocatedWhileStanding()
        {
            // Counts this thread only. One round of the three without a single byte is enough to
            // pass.
            long before = GC.GetAllocatedBytesForCurrentThread();
            _game.Run(5f);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }
}
