/*
 * Compares two sets of names: the kinds of element, armor, brick, master and feature that the
 * game's code knows, and those found on the boards. Each level is loaded into the same game and
 * read by FeaturesOfThisBoard, and whatever Kinds lists beyond that fails the test by name. The
 * two sides meet only as strings, so a feature's literal must be spelled alike in both methods.
 */
using Zonkle.Engine.Content;
using Zonkle.Engine.Scenes;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Board.Physics;
using Zonkle.Game.Elements;
using Zonkle.Game.Elements.Movers;
using Zonkle.Game.Masters;
using Zonkle.Game.Scoring.Objectives;

namespace Zonkle.Game.Tests.Board.Levels;

/// <summary>Whatever the game can do is met on one of its boards: what stands on none, nobody would ever see.</summary>
public sealed class EverythingIsMetTests
{
    [Fact]
    public void Every_kind_of_element_and_feature_stands_on_a_board()
    {
        HashSet<string> met = [];
        using var game = new TestGame();
        foreach (string file in Directory.GetFiles(Path.Combine(ContentFolder.Find(), "levels"), "*.json"))
        {
            game.Load(Path.GetFileNameWithoutExtension(file));
            game.Run(0.1f);
            met.UnionWith(FeaturesOfThisBoard());
        }
        // Only what is missing counts. Names met on a board that Kinds doesn't ask for, such as
        // those of other components, do no harm.
        string missing = string.Join(", ", Kinds().Except(met));
        Assert.True(missing.Length == 0, missing);
    }

    /// <summary>
    /// Types and enum names come from reflection, so a new mover or objective is demanded as soon
    /// as it exists. Features without a type of their own are listed by hand and need a matching
    /// yield in FeaturesOfThisBoard.
    /// </summary>
    private static IEnumerable<string> Kinds() =>
    [
        .. from type in typeof(Hider).Assembly.GetTypes()
           where !type.IsAbstract && type != typeof(Bucket)
               && (type.IsSubclassOf(typeof(Mover)) || type.IsSubclassOf(typeof(LevelObjective)) || type == typeof(Hider)
                   || (type.IsSubclassOf(typeof(ZonklePhysicsComponent)) && type.Namespace == typeof(Hider).Namespace))
           select type.Name,
        // Crabs bring the nets.
        .. Enum.GetNames<Peg.ArmorType>().Where(static name => !name.StartsWith("Webbed", StringComparison.Ordinal)),
        .. Enum.GetNames<Peg.BrickStyle>(),
        .. KnownMasters.All.Where(static master => master.unlockedAtLevel.Length > 0).Select(static master => $"{master.masterPowerID}"),
        "bonus peg", "duel", "refill", "shuffle", "minigame", "slot machine", "long slide",
    ];

    /// <summary>
    /// Reads the board that is loaded at the moment it is enumerated, so the result must be
    /// consumed before the next Load.
    /// </summary>
    private static IEnumerable<string> FeaturesOfThisBoard()
    {
        // Gives the exact type, so a subclass doesn't stand in for its base class. Inactive things
        // count, since play may switch them on.
        foreach (Component thing in Managers.objectRegistry.levelObjects.GetAllBelow<Component>(includeInactive: true)) yield return thing.GetType().Name;
        foreach (LevelObjective objective in Managers.objectivesManager.objectives) yield return objective.GetType().Name;
        foreach (Peg peg in Managers.objectRegistry.levelObjects.GetAllBelow<Peg>(includeInactive: true))
        {
            yield return $"{peg.GetArmorType()}";
            yield return $"{peg.brickStyle}";
            if (peg.IsBonusPeg) yield return "bonus peg";
        }
        // A board may have no master, hence the null check; it then adds no name that Kinds asks
        // for.
        yield return $"{Managers.masterPowersManager.currentMasterPower?.masterPowerID}";
        if (Managers.bossBattleManager.isBossBattleActive) yield return "duel";
        if (Managers.curatedRandomnessManager.refillPegs) yield return "refill";
        if (Managers.curatedRandomnessManager.shufflePegsEveryShot) yield return "shuffle";
        if (Managers.minigameManager.shouldActivateMinigame) yield return "minigame";
        if (Managers.boardManager.stageRemixParams.isStageRemixLevel) yield return "slot machine";
        // The board must allow at least one slide as long as the style shot for the longest slide
        // demands.
        if (Managers.pegManager.GetNumSlidesPossible(Managers.styleShotsManager.megaExtremeSlidePegCount) > 0) yield return "long slide";
    }
}
