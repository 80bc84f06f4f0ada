/*
 * Puts one character from each template under the node paired with it, all on the same ground, and
 * keeps them alternating between an excited and an idle clip. OnCreate fills the crew; OnStart
 * then runs one endless task for each member.
 */
using CustomBoneAnimation;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Presentation;

namespace Zonkle.Screens.Dialogs;

/// <summary>Masters side by side, all of them glad.</summary>
public sealed class CheeringCrew : Component
{
    private const float BetweenCheers = 0.17f;

    /// <summary>Each takes the place of the same number.</summary>
    public List<Template> masters = [];
    public List<Node> places = [];

    /// <summary>The Masters stand in front of it.</summary>
    public SpriteWidget ground = null!;

    private readonly List<CharacterAnimation> _crew = [];

    public override void OnCreate()
    {
        // Zip ends with the shorter list, so a master without a place is not created.
        foreach ((Template master, Node place) in masters.Zip(places))
        {
            Node node = master.Instantiate(place);
            node.Require<CharacterRig>().Stance = RigStance.Standing;
            CharacterAnimation character = node.Require<CharacterAnimation>();
            character.ground = ground;
            _crew.Add(character);
        }
    }

    public override void OnStart()
    {
        // The starts are staggered: the third character, at index 2, first cheers after 0.34
        // seconds.
        for (int i = 0; i < _crew.Count; i++) StartTask(Cheer(_crew[i], i * BetweenCheers));
    }

    private static IEnumerator<Wait> Cheer(CharacterAnimation character, float delay)
    {
        character.Play(CharacterAnimation.State.ShooterIdle);
        yield return Wait.Seconds(delay);
        while (true)
        {
            // Play returns the seconds to wait before the next clip.
            yield return Wait.Seconds(character.Play(CharacterAnimation.State.FeverExcited));
            yield return Wait.Seconds(character.Play(CharacterAnimation.State.ShooterIdle));
        }
    }
}
