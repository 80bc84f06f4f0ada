/*
 * Turns an ad's payload into a picture ad. CreateAd checks the address, downloads the file and has
 * LoadPicture make a texture of it; only then does the caller get his ad. A bad payload, a failed
 * download or an unreadable picture gives him EmptyAd instead, so he needs no path for errors.
 */
using Zonkle.Engine.Json;
using Zonkle.Engine.Net;

namespace Zonkle.Game.Store.HouseAds;

/// <summary>Shows pictures that the house's server names, over the whole window.</summary>
/// <param name="template">With an <see cref="AdPicture"/>.</param>
public sealed class FenlowNativeAdProvider(EngineHost host, Template template) : IAdProvider
{
    public string AdType => "fenlow";

    public void CreateAd(JsonMap? Payload, Action<IAd> CreateAdCallback)
    {
        if (Payload?.GetText("asset") is not { } asset || !FenlowBase.IsWebAddress(asset))
        {
            ZDebug.LogWarning("Invalid Fenlow ad: payload was empty or did not contain an asset");
            CreateAdCallback(EmptyAd.Instance);
            return;
        }
        ZDebug.Log("Loading ad image asset: " + asset);
        var request = new WebRequest(asset);
        request.Completed += answer => CreateAdCallback(
            answer.Error is null && LoadPicture(answer.Data) is { } picture ? new FenlowMotraAd(template, picture, Payload.GetText("action")) : EmptyAd.Instance);
        request.Send(host);
    }

    private Texture? LoadPicture(byte[] file)
    {
        // LoadTexture wants a path, so the bytes pass through a file, which is deleted whether or
        // not loading succeeds.
        string path = host.Data.PathOf("ad-picture.png");
        try
        {
            File.WriteAllBytes(path, file);
            return host.Display.LoadTexture(path);
        }
        catch (Exception exception)
        {
            ZDebug.LogWarning("The picture of an ad can't be read: " + exception.Message);
            return null;
        }
        finally
        {
            File.Delete(path);
        }
    }

    private sealed class FenlowMotraAd(Template template, Texture picture, string? action) : IAd
    {
        /// <summary>
        /// The picture is in memory before this ad is made.
        /// </summary>
        public bool IsLoaded => true;

        /// <summary>
        /// Hands the texture to AdPicture, which releases it when destroyed.
        /// </summary>
        public void Show(Action<bool> ShowCompleted) => template.Instantiate<AdPicture>(EngineHost.Current.Scenes.Survivors).SetUp(picture, action, ShowCompleted);
    }
}
