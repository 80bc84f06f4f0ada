/*
 * Checks that activating a label gives an active node the position and scale of its secondary
 * transform's target, and leaves an inactive node where it was.
 */
using System.Numerics;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Duels;

namespace Zonkle.Game.Tests.Duels;

public sealed class SecondaryTransformTests
{
    [Fact]
    public void Labelled_objects_move_to_their_other_place()
    {
        using var game = new TestGame();
        Node place = game.Host.Scenes.Create("Place");
        place.Position = new Vector3(1, 2, 3);
        place.LocalScale = new Vector3(2);
        Node moved = game.Host.Scenes.Create("Moved"), off = game.Host.Scenes.Create("Off");
        // No label is set here, so the match with BOSS_BATTLE below rests on the component's
        // default.
        foreach (Node node in (Node[])[moved, off]) node.Add<SecondaryTransform>(item => item.secondaryTransform = place);
        off.SetActive(false);

        SecondaryTransform.ActivateSecondaryTransforms(game.Host, SecondaryTransform.Label.BOSS_BATTLE);
        Assert.Equal(place.Position, moved.Position);
        Assert.Equal(place.LocalScale, moved.LocalScale);
        Assert.Equal(Vector3.Zero, off.Position);
    }
}
