/*
 * Opens dialogs over one another and checks which is seen, which gets the back key and whether
 * quick presses are lost. Dialogs are spawned from templates through DialogManager or opened by
 * touches on the map; then game time runs so that opening, closing and destruction can take
 * effect. Visibility is read from the alpha of the panel on a dialog's node.
 */
using System.Numerics;
using Zonkle.Engine.Input;
using Zonkle.Engine.Scenes;
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Ui;
using Zonkle.Screens.Dialogs;
using Zonkle.Screens.Map;
using Zonkle.Screens.Settings;
using Zonkle.Services;
using Zonkle.Services.Local;

namespace Zonkle.Game.Tests.Ui;

public sealed class DialogFrameTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_back_key_belongs_to_the_dialog_on_top_also_if_that_has_no_use_for_it()
    {
        var notice = DialogManager.SpawnDialog(_game.Host.Content.GetTemplate("dialogs/alert"));
        Node above = DialogManager.SpawnDialog(_game.Host.Content.GetTemplate("kit/dialog"));
        // The upper dialog does not react to the key but must swallow it, so the alert beneath
        // keeps its component.
        _game.PressBack();
        Assert.NotNull(notice.Get<GenericAlertDialog>());
        _game.Host.Destroy(above);
        _game.Run(0.1f);
        _game.PressBack();
        Assert.Null(notice.Alive()?.Get<GenericAlertDialog>());
    }

    /// <summary>Whoever has pressed a button of a dialog knows it, however shortly it was open.</summary>
    [Fact]
    public void Who_hurries_through_the_settings_loses_no_press()
    {
        TestGame.WinLevels(9);
        _game.Load("metamap");
        _game.Run(5f);
        Tap(Find<MetaMapHUD>()!.OnSettingsButtonRelease);
        Tap(Find<GUIMetaMapPauseMenuDialog>()!.OnAccountSettingButtonRelease);
        Tap(Find<GUIAccountInfoDialog>()!.OnCloseRelease);
        Tap(Find<GUIMetaMapPauseMenuDialog>()!.OnResumeRelease);
        Assert.Null(Find<GUIMetaMapPauseMenuDialog>());

        T? Find<T>() where T : Component => _game.Host.Scenes.FindComponent<T>();

        void Tap(Action method)
        {
            // Finds the button by the method it calls. Delegates are equal only if target and
            // method both match, so this is the button of that very dialog, and its position is
            // where the finger goes down.
            Vector3 button = _game.Host.Scenes.FindComponents<TouchItem>().First(item => item.OnClick.Exists(call => call.Method == method)).Node.Position;
            _game.Touch(button, isDown: true);
            _game.Touch(button, isDown: false);
            _game.Run(0.4f);
        }
    }

    /// <summary>A shop that opens meanwhile would wait for ever: its own question comes only after this one.</summary>
    [Fact]
    public void No_dialog_hides_what_a_service_asks()
    {
        new LocalService("store").Ask(new PracticeQuestion("Buy?", "", new PracticeChoice("yes", "Yes")), static _ => { });
        _game.Run(0.1f);
        DialogManager.SpawnDialog(_game.Host.Content.GetTemplate("kit/dialog"));
        _game.Run(1f);
        // Single also fails if two frames are visible or none; the plain dialog, though spawned
        // later, has to stay hidden.
        Assert.Equal("Practice", _game.Host.Scenes.FindComponents<DialogFrame>().Single(static frame => frame.Node.Require<Panel>().Alpha > 0f).Node.Name);
    }

    [Fact]
    public void Only_the_uppermost_dialog_is_seen_in_whatever_order_they_close()
    {
        DialogFrame[] sheets = [.. Enumerable.Range(0, 3).Select(_ => Open())];
        Assert.Equal([0f, 0f, 1f], Seen());

        sheets[1].Close(sheets[1].Node.Require<UiRoot>());
        _game.Run(1f);
        Assert.Equal([0f, 1f], Seen());

        // A dialog may also go without being closed, together with its scene.
        _game.Host.Destroy(sheets[2].Node);
        _game.Run(1f);
        Assert.Equal([1f], Seen());
        // The lowest sheet has been covered and must be back at full size, not only visible.
        Assert.Equal(Vector3.One, sheets[0].window.LocalScale);

        // Nor does it matter how soon one closes.
        DialogFrame brief = Open(0.05f);
        brief.Close(brief.Node.Require<UiRoot>());
        _game.Run(1f);
        // The brief dialog is not among the sheets, so First is the lowest sheet.
        Assert.Equal((1f, Vector3.One), (Seen().First(), sheets[0].window.LocalScale));

        DialogFrame Open(float seconds = 1f)
        {
            DialogFrame sheet = DialogManager.SpawnDialog(_game.Host.Content.GetTemplate("kit/dialog")).Require<DialogFrame>();
            _game.Run(seconds);
            return sheet;
        }

        // Reads the alphas when enumerated, in order of opening and without destroyed sheets: [0,
        // 0, 1] becomes [0, 1] once the middle one has closed.
        IEnumerable<float> Seen() => sheets.Where(static sheet => sheet.Alive() is not null).Select(static sheet => sheet.Node.Require<Panel>().Alpha);
    }
}
