using Zonkle.Engine.Particles;
using Zonkle.Engine.Shapes;

namespace Zonkle.Screens.Map;

/// <summary>The picture of a stage, the levels between two gates. It is tinted until the stage opens, and its effects run only near the screen.</summary>
public sealed class MetaMapStageBackground : Component
{
    /// <summary>How far beyond the screen its effects go on, in parts of the screen's height.</summary>
    private const float Margin = 0.5f;

    /// <summary>Units that each picture reaches down from its node.</summary>
    private const float PictureHeight = 20f;

    /// <summary>The stage's first level, by which the map knows it.</summary>
    public string firstLevelSceneName = MetaMapManager.NewUserLevel;

    public Node[] pictures = [];
    public Color lockedStageTint = new(255, 0, 255);

    /// <summary>Smoke, lights and the like.</summary>
    public Node[] effects = [];

    /// <summary>Added to an effect's place on the screen, in parts of the screen's height.</summary>
    [Within(-1, 1)] public float effectWindowOffset;

    /// <summary>Falls before the whole window while this landscape fills its middle.</summary>
    public ParticleSystem? weather;

    private Camera _camera = null!;
    private bool? _isStageUnlocked;
    private bool _hasWeather;

    private bool IsInMiddle => pictures.Any(static picture => picture.Position.Y is >= 0f and var top && top < PictureHeight * picture.WorldScale.Y);

    private IEnumerable<SpriteRenderer> Sprites => pictures.SelectMany(static node => node.GetAllBelow<SpriteRenderer>());

    public override void OnStart()
    {
        _camera = Host.Scenes.FindByTag(Camera.MainTag)!.Require<Camera>();
        // What the map reaches is loaded behind the loading screen, not when it is scrolled into sight.
        float top = MetaMapManager.instance!.backgroundController.Node.Require<BoxCollider>().WorldBounds.Max.Y;
        if (!pictures.Any(picture => picture.Position.Y - PictureHeight * picture.WorldScale.Y < top)) return;
        foreach (SpriteRenderer picture in Sprites) _ = Host.Service<SpriteLibrary>().Get(picture.Sprite).Texture;
    }

    public override void OnUpdate()
    {
        if (weather is not null) ShowWeather(weather);
        if (_isStageUnlocked != true) return;
        foreach (Node effect in effects)
        {
            float height = _camera.WorldToViewport(effect.Position).Y + effectWindowOffset;
            effect.SetActive(height is > -Margin and < 1f + Margin);
        }
    }

    /// <summary>
    /// When the map is scrolled away, what already falls goes on falling. But a map that opens elsewhere shows none of
    /// this weather.
    /// </summary>
    private void ShowWeather(ParticleSystem weather)
    {
        if (!_hasWeather && !IsInMiddle) weather.Clear();
        _hasWeather = true;
        weather.Emission = IsInMiddle;
    }

    public void SetIsUnlocked(bool isUnlocked)
    {
        if (_isStageUnlocked == isUnlocked) return;
        _isStageUnlocked = isUnlocked;
        Color tint = isUnlocked ? Color.White : lockedStageTint;
        foreach (SpriteRenderer picture in Sprites) picture.Color = tint;
        MetaMapManager.instance!.UpdateNodeColors(tint, firstLevelSceneName);
        if (isUnlocked) return;
        foreach (Node effect in effects) effect.SetActive(false);
    }
}
