using Zonkle.Engine.Content;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Json;
using Zonkle.Engine.Net;

namespace Zonkle.Live.Store.HouseAds;

/// <summary>Shows pictures that the house's server names, over the whole window.</summary>
/// <param name="template">With an <see cref="AdPicture"/>.</param>
public sealed class FenlowNativeAdProvider(EngineHost host, Template template) : IAdProvider
{
    private const string SpriteName = "ad-picture";

    /// <summary>The largest file that is downloaded: enough for a photograph that fills a large screen.</summary>
    private const int MostBytes = 8 << 20;

    private readonly SpriteLibrary _sprites = host.Service<SpriteLibrary>();

    public string AdType => "fenlow";

    public void CreateAd(JsonMap? Payload, Action<IAd> CreateAdCallback)
    {
        string? asset = Payload?.GetText("asset");
        if (Platform.IsWebAddress(asset))
        {
            ZDebug.Log("Loading ad image asset: " + asset);
            var request = new WebRequest(asset) { MostBytes = MostBytes };
            request.Completed += answer =>
            {
                if (answer.Error is null) Task.Run(() => Decode(answer.Data));
                else Answer(false);
            };
            request.Send(host);
        }
        else
        {
            ZDebug.LogWarning("Invalid Fenlow ad: payload was empty or did not contain an asset");
            Answer(false);
        }

        // Not on the main thread: a large picture takes as long as twenty frames.
        void Decode(byte[] file)
        {
            try
            {
                Func<Texture> make = host.Display.ReadTexture(file);
                host.Post(() => Answer(Take(make())));
            }
            catch (Exception exception) when (exception is InvalidDataException or IOException)
            {
                ZDebug.LogWarning("The picture of an ad can't be read: " + exception.Message);
                host.Post(() => Answer(false));
            }
        }

        void Answer(bool isLoaded) => CreateAdCallback(isLoaded ? new FenlowMotraAd(template, Payload?.GetText("action")) : EmptyAd.Instance);
    }

    /// <summary>Makes a picture from the network a sprite, in place of the last one unless the player is looking at that.</summary>
    private bool Take(Texture picture)
    {
        if (host.Scenes.FindComponent<AdPicture>() is not null)
        {
            host.Display.Release(picture);
            return false;
        }
        _sprites.Unload(SpriteName);
        _sprites.Add(SpriteName, picture);
        return true;
    }

    private sealed class FenlowMotraAd(Template template, string? action) : IAd
    {
        public bool IsLoaded => true;

        public void Show(Action<bool> ShowCompleted) => template.Instantiate<AdPicture>(EngineHost.Current.Scenes.Survivors).SetUp(SpriteName, action, ShowCompleted);
    }
}
