/*
 * Checks how a level's objective decides between finale, defeat and playing on. Each test builds a
 * level from the shared Row and adds settings that select or change the objective. It then touches
 * pegs, reports style shots or raises the objective's value directly, and compares the progress
 * text, the fever mode and whether the level has finished.
 */
using Zonkle.Engine.Graphics;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;
using Zonkle.Game.Scoring.Objectives;
using Zonkle.Game.Tests.Board;

namespace Zonkle.Game.Tests.Scoring;

public sealed class ObjectiveTests
{
    /// <summary>
    /// A piece of JSON without its outer braces: each test puts the opening one before it and its
    /// settings with the closing one after it. The level has 11 pegs, 3 of them orange.
    /// </summary>
    private const string Row = """ "balls": 5, "orange": 3, "stars": [10, 20, 30], "layout": [ { "id": "row", "line": { "length": 8, "count": 11 } } ] """;

    private static ObjectivesManager Objectives => Managers.objectivesManager;

    [Fact]
    public void Clearing_the_board_counts_every_peg_and_starts_the_greatest_finale()
    {
        using var level = new TestLevel("{" + Row + """, "settings": { "ClearBoardObjective": { "isActiveForLevel": true } } }""");
        var objective = Assert.IsType<ClearBoardObjective>(Objectives.GetPrimaryObjective());
        // False sorts before true, so the orange pegs come first: 3 orange and 6 others are 9 of
        // 11, or 81.8 percent, shown rounded down.
        foreach (Peg peg in level.Pegs.OrderBy(peg => peg.type != Peg.Type.Red).Take(9).ToArray()) peg.ForceTouchedState(true);
        Assert.Equal("81 %", objective.GetProgressText());
        // All orange pegs are gone, but they are not what this level asks for.
        Assert.False(Managers.feverManager.IsFeverModeActive());
        // Touches the two that are left. The finished board gives the greater mode, not the
        // Extreme of the other objectives.
        foreach (Peg peg in level.Pegs.Where(peg => !peg.IsTouched()).ToArray()) peg.ForceTouchedState(true);
        Assert.Equal(FeverManager.Mode.UltraExtreme, Managers.feverManager.feverMode);
    }

    [Fact]
    public void A_level_without_pegs_and_with_something_left_to_do_is_lost()
    {
        using var level = new TestLevel("{" + Row + """, "settings": { "StyleShotObjective": { "shotTypes": ["LongShot"], "numberOfShotsRequired": 2 } } }""");
        Assert.IsType<StyleShotObjective>(Objectives.GetPrimaryObjective());
        // Touching all pegs by hand makes no long shot, so the goal stays open with nothing left
        // to hit, and the level ends at once.
        foreach (Peg peg in level.Pegs.ToArray()) peg.ForceTouchedState(true);
        Assert.False(Managers.feverManager.IsFeverModeActive());
        Assert.True(Managers.boardManager.IsLevelFinished());
    }

    [Theory]
    [InlineData(3, false)]
    [InlineData(2, true)]
    public void A_level_is_lost_as_soon_as_too_few_coloured_pegs_are_left_for_its_long_shots(int left, bool isLost)
    {
        // Without green and purple pegs the three orange ones are the only coloured ones. Skipping
        // 3 touches none of them, skipping 2 touches one.
        using var level = new TestLevel("{" + Row + """, "green": 0, "purple": 0, "settings": { "StyleShotObjective": { "shotTypes": ["LongShot"], "numberOfShotsRequired": 2 } } }""");
        foreach (Peg peg in Managers.pegManager.redPegsAndBricks.Skip(left).ToArray()) peg.ForceTouchedState(true);
        // Crumbling with false must not decide the level yet; only the call with true may, and
        // then only if too few pegs are left.
        Managers.boardManager.DoCrumbleBoard(false);
        level.Game.Run(2f);
        Assert.False(Managers.boardManager.IsLevelFinished());
        Managers.boardManager.DoCrumbleBoard(true);
        level.Game.Run(2f);
        Assert.Equal(isLost, Managers.boardManager.IsLevelFinished());
    }

    [Fact]
    public void An_icon_of_a_template_is_drawn_where_the_usual_one_is_not_behind_its_frame()
    {
        using var level = new TestLevel("{" + Row + """, "settings": { "RedPegObjective": { "iconTemplate": "effects/peg-flower" } } }""");
        ObjectivesUIController panel = Managers.objectRegistry.objectivesUI;
        Assert.False(panel.oneObjectiveIcon.Node.ActiveInTree);
        // The icon made from the template is the last child of the layout. Sharing the usual
        // icon's queue puts it at the same depth.
        Assert.Equal(panel.oneObjectiveIcon.Queue, panel.oneObjectiveLayout.Children[^1].GetBelow<SpriteRenderer>()!.Queue);
    }

    [Fact]
    public void Reaching_the_goal_is_told_once_and_starts_the_finale()
    {
        using var level = new TestLevel("{" + Row + """, "settings": { "StyleShotObjective": { "shotTypes": ["OffTheWall"], "numberOfShotsRequired": 2 } } }""");
        int satisfied = 0;
        // Counts the calls, because the third step below goes past the goal of 2 and must not
        // announce it again.
        Objectives.OnAllObjectivesSatisfied += () => satisfied++;
        LevelObjective objective = Objectives.GetPrimaryObjective()!;
        objective.ModifyCurrentValue(1);
        Assert.Equal("1/2", objective.GetProgressText());
        Assert.False(Managers.feverManager.IsFeverModeActive());
        objective.ModifyCurrentValue(1);
        objective.ModifyCurrentValue(1);
        Assert.Equal(1, satisfied);
        Assert.Equal(FeverManager.Mode.Extreme, Managers.feverManager.feverMode);
    }

    [Fact]
    public void Only_style_shots_of_the_listed_kinds_count()
    {
        using var level = new TestLevel("{" + Row + """, "settings": { "StyleShotObjective": { "shotTypes": ["LongShot", "SuperLongShot"], "numberOfShotsRequired": 5 } } }""");
        // Each kind is reported once, apart from the bonus peg. Only the two listed kinds may
        // count, and the goal of 5 keeps the level from being won meanwhile.
        foreach (StyleShotsManager.StyleShot shot in Enum.GetValues<StyleShotsManager.StyleShot>())
            if (shot != StyleShotsManager.StyleShot.BonusPeg) Managers.styleShotsManager.AddStyleShot(shot, 0, default, displayTextAndPoints: false, allCaps: false);
        Assert.Equal("2/5", Objectives.GetPrimaryObjective()!.GetProgressText());
    }
}
