using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Screens.Map;

namespace Zonkle.Screens.Hearts;

/// <summary>Explains the Master heart; at a gate of the map it also tells who waits behind it.</summary>
public sealed class MasterHeartInfoDialog : Component, IMasterHeartInfoDialog
{
    public Label bodyText = null!;
    public string bodyTextStringID = "";

    /// <summary>Tells how many levels are left instead of the level at which the heart ends.</summary>
    public bool useRelativeLevel;

    /// <summary>Who waits behind the gate that is about to open; null anywhere else.</summary>
    private string? _masterNameID;

    public Action? onCloseCallback { get; set; }

    public override void OnStart()
    {
        Initialize();
        MetaMapManager.instance?.uiController.BlockInput(true);
    }

    public void SetBodyTextID(string textID)
    {
        bodyTextStringID = textID;
        Initialize();
    }

    /// <summary>At a gate that is about to open: names the Master behind it.</summary>
    public void AdjustLevelString(string masterNameID)
    {
        _masterNameID = masterNameID;
        Initialize();
    }

    /// <summary>Called by the dialog's buttons.</summary>
    public void OnButtonClick()
    {
        if (this.Alive() is null) return;
        MetaMapManager.instance?.uiController.BlockInput(false);
        DialogManager.Answer(this, onCloseCallback);
    }

    private void Initialize()
    {
        LifeManager lives = LifeManager.instance;
        bool atCrewGate = _masterNameID is not null;
        var replacements = new Dictionary<string, string>();
        if (useRelativeLevel) replacements["{COUNT}"] = $"{lives.GetMasterHeartRemainingLevelCount(atCrewGate)}";
        else replacements["{LEVEL_NUMBER}"] = $"{lives.GetMasterHeartExpirationLevel(atCrewGate)}";
        if (_masterNameID is { Length: > 0 } name) replacements["{MASTER}"] = DialogManager.Localized(name);
        bodyText.Text = DialogManager.Localized(bodyTextStringID, replacements);
    }
}
