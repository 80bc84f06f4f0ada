namespace Zonkle.Game.ServiceSdk;

/// <summary>
/// Asks for the player's consent. Nothing leaves this computer, so there is nothing to refuse: the form tells so
/// once, and every later request is answered from what was stored.
/// </summary>
public sealed class ZibRevSDKManager
{
    private const string FormTemplate = "global/consent";
    private const string SeenKey = "consent";

    private static readonly PerHost<ZibRevSDKManager> Instances = new(_ => new ZibRevSDKManager());

    private Action? postConsentShow;

    public static ZibRevSDKManager Instance => Instances.Value;

    /// <summary>Runs an action after every answer until it is removed, and asks for one: it comes in a later frame.</summary>
    public void ShowAgeGatePopup(Action postAgegateAction)
    {
        postConsentShow += postAgegateAction;
        bool isKnown = Device.ReadDataFromRegistry(SeenKey, "") != "";
        EngineHost.Current.Content.GetTemplate(FormTemplate).Instantiate<ConsentForm>().Ask(isKnown, () =>
        {
            if (!isKnown) Device.WriteDataToRegistry(SeenKey, "told");
            postConsentShow?.Invoke();
        });
    }

    public void RemoveConsentDelegate(Action delegateMethod) => postConsentShow -= delegateMethod;
}
