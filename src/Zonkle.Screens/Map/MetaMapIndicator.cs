using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;
using Zonkle.Live.Social;

namespace Zonkle.Screens.Map;

/// <summary>The player's marker: Orvik on his raft, moored beside a level.</summary>
public sealed class MetaMapIndicator : MetaMapClickable
{
    /// <summary>The raft with all on it, apart from the node that travels.</summary>
    public Node raft = null!;

    /// <summary>The water round it, as long as it lies off the way.</summary>
    public Node pond = null!;

    /// <summary>The player's picture, and the lifebuoy that holds it: there while he is connected with his friends.</summary>
    public SpriteRenderer profilePicPlaceholder = null!;
    public TouchItem buoy = null!;

    /// <summary>Units that it rises and falls.</summary>
    [Within(0, 1)] public float bobHeight = 0.05f;

    /// <summary>Degrees that it rolls, and that it leans on the way.</summary>
    [Within(0, 45)] public float bobTilt = 2f;
    [Within(0, 45)] public float travelTilt = 6f;

    /// <summary>Seconds from wave to wave.</summary>
    [Within(0.1, 60)] public float bobTime = 2.6f;

    private MetaMapTrail _trail = null!;
    private Node _goal = null!;
    private float _distance;
    private Vector3 _berth;
    private float _lean;

    private static FacebookManager Network => FacebookManager.GetInstance();

    public override void OnCreate()
    {
        base.OnCreate();
        Network.OnUserDataAvaible += ShowPicture;
        Network.OnLoginChanged += OnLoginChanged;
        // At the start of the game the profile is still on its way.
        if (Network.GetFBUserProfileInfo("picture") is not null) ShowPicture();
    }

    public override void OnDestroy()
    {
        Network.OnUserDataAvaible -= ShowPicture;
        Network.OnLoginChanged -= OnLoginChanged;
    }

    public override void OnUpdate()
    {
        float wave = MathF.Tau * Clock.Phase(2f * bobTime);
        raft.LocalPosition = raft.LocalPosition with { Y = MathF.Sin(2f * wave) * bobHeight };
        raft.LocalEuler = new Vector3(0f, 0f, MathF.Sin(wave) * bobTilt + _lean * travelTilt);
    }

    public void StandAt(MetaMapTrail way, Node goal)
    {
        (_trail, _goal) = (way, goal);
        _berth = _trail.BerthAt(goal);
        MoveTo(_trail.PlaceOf(goal), _berth, 1f);
    }

    protected override TouchItem GetUIItem() => buoy;

    /// <summary>The friends at the player's level fan out, or fold.</summary>
    public override bool ProcessClick() => _goal.Get<MetaMapNode>()?.friends.ProcessClick() ?? false;

    /// <summary>Sails from wherever it is.</summary>
    public Tween TravelTo(Node goal, float seconds)
    {
        (float from, Vector3 left) = (_distance, _berth);
        float to = _trail.PlaceOf(goal);
        _goal = goal;
        _berth = _trail.BerthAt(goal);
        return Node.TweenValue(0f, 1f, seconds, part =>
        {
            float x = Node.LocalPosition.X;
            // Puts out to the middle of the water first, and leaves it again at the end.
            MoveTo(float.Lerp(from, to, part), part < 0.5f ? left : _berth, MathF.Max(0f, MathF.Abs(6f * part - 3f) - 2f));
            // Leans into the direction in which it gathers way, and is upright again when it arrives.
            _lean = MathF.Sin(part * MathF.Tau) * MathF.Sign(x - Node.LocalPosition.X);
        });
    }

    private void ShowPicture() => Network.LoadSelfPicture((_, picture) =>
    {
        profilePicPlaceholder.Sprite = picture;
        buoy.Node.SetActive(true);
    });

    private void OnLoginChanged(bool isLoggedIn)
    {
        if (!isLoggedIn) buoy.Node.SetActive(false);
    }

    /// <summary>Moves the raft to a place of the way, or beside it: 1 is as far aside as the berth.</summary>
    private void MoveTo(float place, Vector3 berth, float aside)
    {
        _distance = place;
        _trail.LightUpBehind(place);
        Node.LocalPosition = (_trail.PointAt(place) + aside * berth) with { Z = Node.LocalPosition.Z };
        pond.LocalScale = berth == default ? Vector3.Zero : new Vector3(aside);
    }
}
