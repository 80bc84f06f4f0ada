using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;
using Zonkle.Game.Presentation.Audio;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Map;

/// <summary>One level on the map: shows how far the player has come with it, and starts it.</summary>
[ExecutionOrder(MapOrder.Nodes)]
public sealed class MetaMapNode : MetaMapClickable
{
    private const float SpriteZ = -0.1f;

    // The level

    /// <summary>The level's scene, by which the map knows the node.</summary>
    public string levelSceneName = "";

    /// <summary>What stands on it, such as the level's number.</summary>
    public string text = "";

    public MetaMapNodeType nodeType
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (unlockedSprite is not null) UpdateSprites();
        }
    } = MetaMapNodeType.OrangePeg;

    /// <summary>The level is open from the start.</summary>
    public bool alwaysUnlocked;

    /// <summary>A level that can be won only once, and what is shown instead.</summary>
    public bool cannotReplay;
    public Template? cannotReplayDialog;

    /// <summary>A web page that opens with the level; "" for none.</summary>
    public string openURLOnClick = "";

    // Its parts

    public Node lockedSprite = null!;
    public TextRenderer lockedText = null!;

    /// <summary>What lies on a locked level: snow, or whatever grows around it.</summary>
    public SpriteRenderer cover = null!;

    /// <summary>Takes taps and drags.</summary>
    public Node unlockedSprite = null!;

    /// <summary>All that is seen of an open level; it yields when the level is pressed.</summary>
    public Node face = null!;

    public SpriteRenderer? lockedButtonSprite;
    public SpriteRenderer? unlockedButtonUpSprite;
    public SpriteRenderer? unlockedButtonDownSprite;
    public TextRenderer textMesh = null!;

    /// <summary>The stars earned, in their order; below them lies what shows the missing ones of a won level.</summary>
    public Node[] starSprites = [];
    public Node missingStars = null!;
    public Node allStarsRim = null!;
    public Node secretPegSprite = null!;
    public MetaMapFriendStack friends = null!;

    /// <summary>Seconds for which the ice trembles before it bursts. The unlock effects burst after the same time, when the loading screen has just left.</summary>
    [Within(0.01, 5)] public float tremblingSeconds = 0.4f;
    [Within(0.01, 5)] public float openingSeconds = 0.45f;

    // State

    private bool _locked = true;
    private bool _loadLevel;
    private int _levelSceneIndex = -1;

    private static PersistedDataManager Saved => PersistedDataManager.instance;

    private static LevelManager Levels => SharedManagers.levelManager;

    public bool isLocked => _locked;

    public override void OnCreate()
    {
        base.OnCreate();
        UpdateSprites();
    }

    public override void OnStart() => UpdateState();

    public override void OnLateUpdate()
    {
        if (!_loadLevel) return;
        _loadLevel = false;
        if (Levels.IsLevelAvailable(SceneToLoad())) Load();
        else MetaMapManager.instance?.ShowLoadingDialog(SceneToLoad());
        if (openURLOnClick != "") Platform.OpenAddress(openURLOnClick);
    }

    private void Load()
    {
        GetUIItem().Press();
        if (nodeType == MetaMapNodeType.BossBattle) MusicManager.instance?.BossBattleMusicState(SoundManager.AudioStates.Boss_Loading_Level);
        else MusicManager.instance?.UpdateMusicState(SoundManager.AudioStates.LoadingLevel);
        Levels.LoadLevel(SceneToLoad(), true);
    }

    // Look

    /// <summary>Takes lock, stars and secret peg from the save data.</summary>
    public void UpdateState()
    {
        bool locked = Saved.IsLevelLocked(levelSceneName) || IsBlockedByCrewGate();
        if (locked && alwaysUnlocked)
        {
            Saved.UnlockLevel(levelSceneName);
            Saved.Save();
            locked = false;
        }
        SetLocked(locked);
        if (nodeType != MetaMapNodeType.BossBattle || LevelManager.ShowStarsForSeriesLevel(levelSceneName)) ShowStars();
        secretPegSprite.SetActive(Saved.IsSecretPegFoundOnLevel(levelSceneName));
    }

    public void SetLocked(bool value)
    {
        _locked = value;
        lockedSprite.SetActive(_locked);
        unlockedSprite.SetActive(!_locked);
        lockedText.Text = text;
        textMesh.Text = text;
        textMesh.Node.SetActive(!_locked);
    }

    /// <summary>Opens before the player's eyes: the ice trembles, then it bursts.</summary>
    public void BreakOpen() => lockedSprite.TweenPunchPosition(new Vector3(0.12f, 0f, 0f), tremblingSeconds).OnComplete(() =>
    {
        SetLocked(false);
        unlockedSprite.TweenScaleFrom(new Vector3(0.4f, 0.4f, 1f), openingSeconds).Eased(Ease.OutBack);
    });

    public void UpdateSprites()
    {
        if (lockedButtonSprite is null || unlockedButtonUpSprite is null || unlockedButtonDownSprite is null)
        {
            ZDebug.LogError("no sprites set for " + Node.Name);
            return;
        }
        if (MetaMapNodeLook.Of(nodeType) is not { } look)
        {
            ZDebug.LogError($"Sprites not specified for {nodeType}. Please update MetaMapNode.UpdateSprites()");
            return;
        }
        lockedButtonSprite.Sprite = look.Locked;
        unlockedButtonDownSprite.Sprite = look.Pressed;
        unlockedButtonUpSprite.Sprite = look.Open;
        lockedButtonSprite.Node.LocalPosition = new Vector3(0f, look.LockedY, SpriteZ);
        unlockedButtonDownSprite.Node.LocalPosition = unlockedButtonUpSprite.Node.LocalPosition = new Vector3(0f, look.OpenY, SpriteZ);
        cover.Node.SetActive(!look.HasMark);
        friends.Node.LocalPosition = friends.Node.LocalPosition with { Y = look.FriendsY };
    }

    public void SetLockedButtonTint(Color color)
    {
        foreach (SpriteRenderer part in lockedSprite.GetAllBelow<SpriteRenderer>(includeInactive: true)) part.Color = color;
    }

    /// <summary>The level was reached, but the gate before it is still shut.</summary>
    public bool IsBlockedByCrewGate() =>
        Saved.GetCrewGateName() == levelSceneName && !Saved.IsCrewGateCompleted() && CrewGateManager.IsCrewGateEnabled(levelSceneName);

    /// <summary>Where the level stands in the list; -1 outside it.</summary>
    public int GetLevelSceneIndex()
    {
        if (_levelSceneIndex < 0) _levelSceneIndex = Levels.GetLevelIndex(levelSceneName);
        return _levelSceneIndex;
    }

    private void ShowStars()
    {
        int earned = Math.Min(starSprites.Length, Saved.GetLevelMaxStars(levelSceneName));
        for (int i = 0; i < earned; i++) starSprites[i].SetActive(true);
        missingStars.SetActive(!_locked && Levels.HasCompletedLevel(levelSceneName));
        allStarsRim.SetActive(earned > 0 && earned == starSprites.Length && MetaMapNodeLook.Of(nodeType) is { HasMark: false });
    }

    // Clicks

    protected override TouchItem GetUIItem() => unlockedSprite.Require<TouchItem>();

    public override bool ProcessClick()
    {
        if (IsPanning) return false;
        SharedManagers.uiHelper.Tell(ScreenChoice.PlaceOnMap);
        if (cannotReplay && Levels.HasCompletedLevel(LastOfSeries()))
        {
            cannotReplayDialog?.Instantiate();
            return false;
        }
        if (!LifeManager.instance.CanPlayLevel(levelSceneName))
        {
            MetaMapManager.instance?.uiController.ShowLifeBankDialog(Place.MapNode);
            return false;
        }
        Open();
        return true;
    }

    /// <summary>Starts the level, or downloads it first.</summary>
    public void Open()
    {
        _loadLevel = true;
        MetaMapManager.instance?.uiController.BlockInput(true);
    }

    private string LastOfSeries() => Levels.GetFinalLevelInSeries(levelSceneName) ?? levelSceneName;

    /// <summary>A series that was left half-way goes on where it stood.</summary>
    private string SceneToLoad()
    {
        List<string> series = Levels.GetAllLevelsInSeries(levelSceneName);
        if (series.Count == 0 || Levels.HasCompletedLevel(series[^1])) return levelSceneName;
        // The saved place may come from another, longer series.
        return series[Math.Min(Saved.GetBossBattleCurrentSeriesIndex(), series.Count - 1)];
    }
}
