namespace Zonkle.Game.Ui;

/// <summary>Explains a Master's heart.</summary>
public sealed class MasterHeartInfoDialog : Component
{
    public bool useRelativeLevel;

    public void SetBodyTextID(string textID) { }
}
