using Zonkle.Engine.Logging;
using Zonkle.Engine.Net;
using Zonkle.Engine.Widgets;
using Zonkle.Progress.Texts;

namespace Zonkle.Screens;

/// <summary>The first screen of a game whose sounds are missing: asks for them, fetches them and goes on, in the worst case without.</summary>
public sealed class DownloadObbExample : Component
{
    /// <summary>The largest archive that is downloaded: twice the size of the game's own.</summary>
    private const int MostBytes = 32 << 20;

    public Template loadingSpinnerPrefab = null!;

    /// <summary>What the player is asked with; shown once the loading screen stands.</summary>
    public Node question = null!;
    public Label text = null!;
    public Label buttonText = null!;

    /// <summary>The scene that the game begins with.</summary>
    public string nextScene = LevelManager.MetamapSceneName;

    private bool _isLoading;

    public override void OnStart()
    {
        LocalizationManager texts = LocalizationManager.GetInstance();
        text.Text = texts.GetLocalizedString("SoundDownloadText");
        buttonText.Text = texts.GetLocalizedString("SoundDownloadButton");
        loadingSpinnerPrefab.Instantiate<LoadingSpinner>(Node).DoTransitionIn(() => question.SetActive(true));
    }

    /// <summary>Called by the button. One press is enough.</summary>
    public void OnStartDownload()
    {
        if (_isLoading) return;
        _isLoading = true;
        question.SetActive(false);
        StartTask(Load());
    }

    private IEnumerator<Wait> Load()
    {
        WebRequest request = new WebRequest(ExpansionFile.Address) { MostBytes = MostBytes }.Send(Host);
        yield return request.Answer;
        if (request.Error is null)
        {
            Task unpacking = Task.Run(() => ExpansionFile.Unpack(request.Data, Host.Data));
            yield return Wait.Until(() => unpacking.IsCompleted);
            if (unpacking.Exception is { } failure) Log.Warning($"The sounds can't be unpacked: {failure.GetBaseException().Message}");
        }
        else
        {
            Log.Warning($"The sounds can't be fetched from '{request.Address}': {request.Error}");
        }
        if (ExpansionFile.FindSounds(Host) is { } folder) Host.OpenSound(folder);
        Host.Scenes.LoadAsync(nextScene);
    }
}
