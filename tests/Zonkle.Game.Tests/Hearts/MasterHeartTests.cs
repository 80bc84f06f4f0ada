/*
 * Checks the texts of the Master heart, on the map's display and in its info dialog, while
 * unlimited lives are active. Each test makes its own game and sets the progress before loading a
 * scene, since the map reads it from there on.
 */
using Zonkle.Game.Board;
using Zonkle.Progress;
using Zonkle.Progress.Levels;
using Zonkle.Progress.Save;
using Zonkle.Screens.Hearts;
using Zonkle.Screens.Map;

namespace Zonkle.Game.Tests.Hearts;

public sealed class MasterHeartTests
{
    [Fact]
    public void The_heart_tells_how_far_it_reaches_and_who_waits_at_the_gate()
    {
        using var game = new TestGame();
        MapHandover.Current.firstLevelLoaded = true;
        PersistedDataManager.instance.SetUnlimitedLivesActive(true);
        game.Load(LevelManager.MetamapSceneName);
        game.Run(1f);
        MasterHeartHUD heart = game.Host.Scenes.FindComponent<MasterHeartHUD>()!;
        int end = LifeManager.instance.GetMasterHeartExpirationLevel(true);
        Assert.Equal($"until {end}", heart.expireLevelText.Text);

        MetaMapUIController map = MetaMapManager.instance!.uiController;
        heart.OnHelpButtonClicked();
        game.Run(0.1f);
        MasterHeartInfoDialog dialog = game.Host.Scenes.FindComponent<MasterHeartInfoDialog>()!;
        // The display takes its level from the call with true and the dialog from the call with
        // false, so the two numbers must not be swapped.
        Assert.EndsWith($"until level {LifeManager.instance.GetMasterHeartExpirationLevel(false)}.", dialog.bodyText.Text);
        Assert.True(map.inputBlocker.ActiveSelf);

        int answers = 0;
        dialog.onCloseCallback = () => answers++;
        dialog.useRelativeLevel = true;
        dialog.bodyTextStringID = "MasterHeartCrewGateBody";
        // Called after the two fields are set, as it builds the body text from them.
        dialog.AdjustLevelString("MasterNameKasso");
        Assert.Contains("Kasso is waiting! Endless hearts for", dialog.bodyText.Text);
        dialog.OnButtonClick();
        // The second click must do nothing: the callback has run once and the map's input is free
        // again.
        dialog.OnButtonClick();
        Assert.Equal((1, false), (answers, map.inputBlocker.ActiveSelf));
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData(14, null)]
    [InlineData(29, "Your Master heart beats until you win level 31. After that, every heart counts again.")]
    public void The_heart_warns_of_its_end_before_the_last_levels_only(int lastWon, string? warning)
    {
        using var game = new TestGame();
        MapHandover.Current.firstLevelLoaded = true;
        TestGame.WinLevels(lastWon + 1);
        PersistedDataManager.instance.SetUnlimitedLivesActive(true);
        // D3 pads the number to three digits, so 14 gives "level014". The map is then entered from
        // that same level.
        game.Load($"level{lastWon:D3}");
        game.Run(0.2f);
        MetaMapManager.LoadMetaMap(null, $"level{lastWon:D3}", false);
        game.Run(6f);
        // A null stands for no dialog: after level 14 the end is still far, while after level 29
        // the warning names level 31.
        Assert.Equal(warning, game.Host.Scenes.FindComponent<MasterHeartInfoDialog>()?.bodyText.Text);
    }
}
