using Zonkle.Engine.Input;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Tweens;

namespace Zonkle.Screens.Map;

/// <summary>
/// The friends whose furthest level this is, one behind the other. A tap fans them out towards the middle of the map;
/// after a moment they fold by themselves.
/// </summary>
public sealed class MetaMapFriendStack : MetaMapClickable
{
    private enum FriendPicsState { Collapsed = 0, Tweening = 1, Expanded = 2 }

    /// <summary>For the one in front, who points at the level, and for all behind him.</summary>
    public Template friendPicTemplate = null!;
    public Template expandedFriendPicTemplate = null!;

    /// <summary>Lies behind them while they are fanned out.</summary>
    public SpriteRenderer tray = null!;

    /// <summary>How many friends are shown; the others are only counted.</summary>
    [Within(1, 20)] public int maxFriendsDisplayed = 4;

    /// <summary>From picture to picture, in units: folded to the side, up and back; fanned out to the side.</summary>
    public Vector3 collapsedStep = new(1f / 6f, 1f / 6f, 0.05f);
    [Within(0, 5)] public float expandedStep = 0.85f;

    [Within(0.01, 5)] public float friendPicTweenTime = 1f / 3f;

    /// <summary>Seconds before they fold.</summary>
    [Within(0.1, 60)] public float timeToCollapseFriendIndicators = 2f;

    private readonly List<MetaMapFriendIndicator> _friendPics = [];
    private int _additionalFriends;
    private FriendPicsState _friendPicsState;
    private TaskHandle? _collapse;
    private BoxCollider _area = null!;
    private float _pictureSize;

    /// <summary>The place of the furthest picture behind the others, in the world.</summary>
    public Vector3 LastPlace => Node.Position + PlaceOf(maxFriendsDisplayed, isExpanded: false);

    /// <summary>Towards the middle of the map: 1 to the right, -1 to the left.</summary>
    private float Direction => Node.Position.X > 0f ? -1f : 1f;

    public override void OnCreate()
    {
        base.OnCreate();
        _area = Node.Require<BoxCollider>();
        _pictureSize = _area.Size.X;
    }

    protected override TouchItem GetUIItem() => Node.Require<TouchItem>();

    /// <summary>Makes room for one more friend; null when he is only counted.</summary>
    public MetaMapFriendIndicator? CreateFriendIndicator()
    {
        Node.SetActive(true);
        if (_friendPics.Count < maxFriendsDisplayed) return Add(_friendPics.Count == 0 ? friendPicTemplate : expandedFriendPicTemplate);
        if (_additionalFriends++ == 0) Add(expandedFriendPicTemplate);
        _friendPics[^1].ShowCount(_additionalFriends);
        return null;
    }

    /// <summary>Removes the friends after a logout.</summary>
    public void Clear()
    {
        if (_friendPics.Count == 0) return;
        foreach (MetaMapFriendIndicator picture in _friendPics) Host.Destroy(picture.Node);
        _friendPics.Clear();
        _additionalFriends = 0;
        _collapse?.Stop();
        Node.StopTweens();
        _friendPicsState = FriendPicsState.Collapsed;
        CoverFan(0f);
        Node.SetActive(false);
    }

    /// <summary>Fans them out or folds them; a single one stays where he is.</summary>
    public override bool ProcessClick()
    {
        if (_friendPicsState == FriendPicsState.Tweening || _friendPics.Count < 2) return false;
        Host.Sound.Post("Play_UI_Generic", Node);
        Move(_friendPicsState == FriendPicsState.Collapsed);
        return false;
    }

    private void Move(bool expands)
    {
        _collapse?.Stop();
        _friendPicsState = FriendPicsState.Tweening;
        for (int i = 0; i < _friendPics.Count; i++) _friendPics[i].Node.TweenMoveTo(PlaceOf(i, expands), friendPicTweenTime);
        Node.TweenValue(expands ? 0f : 1f, expands ? 1f : 0f, friendPicTweenTime, CoverFan).OnComplete(() =>
        {
            _friendPicsState = expands ? FriendPicsState.Expanded : FriendPicsState.Collapsed;
            if (expands) _collapse = StartTask(BehaviourExtensions.InvokeAsync(timeToCollapseFriendIndicators, () => Move(false)));
        });
    }

    private MetaMapFriendIndicator Add(Template template)
    {
        var picture = template.Instantiate<MetaMapFriendIndicator>(Node);
        picture.Node.LocalPosition = PlaceOf(_friendPics.Count, _friendPicsState == FriendPicsState.Expanded);
        _friendPics.Add(picture);
        return picture;
    }

    private Vector3 PlaceOf(int i, bool isExpanded) =>
        (isExpanded ? collapsedStep with { X = expandedStep, Y = 0f } : collapsedStep) * new Vector3(i * Direction, i, i);

    /// <summary>Lets tray and touches reach as far as the pictures are fanned out, from 0 to 1.</summary>
    private void CoverFan(float part)
    {
        float reach = (_friendPics.Count - 1) * expandedStep * part;
        _area.Size = _area.Size with { X = _pictureSize + reach };
        _area.Center = _area.Center with { X = reach * 0.5f * Direction };
        tray.Size = tray.Size with { X = _area.Size.X };
        tray.Node.LocalPosition = tray.Node.LocalPosition with { X = _area.Center.X };
        tray.Alpha = part;
    }
}
