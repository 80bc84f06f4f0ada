using Zonkle.Engine.Input;
using Zonkle.Engine.Shapes;
using Zonkle.Engine.Tweens;
using Zonkle.Progress.Save;

namespace Zonkle.Screens.Map;

/// <summary>A gate on the map. Its bar swings up when the crew is complete, and stays up.</summary>
[ExecutionOrder(MapOrder.Nodes)]
public sealed class MetaMapCrewGate : MetaMapClickable
{
    public enum CrewGateState
    {
        /// <summary>Another gate comes first.</summary>
        Hidden = 0,
        Locked = 1,

        /// <summary>The player stands before it, and can open it.</summary>
        Ready = 2,
        Complete = 3,

        /// <summary>The list of levels knows no such gate.</summary>
        Invalid = 4,
    }

    /// <summary>The level behind the gate, by which the map knows it.</summary>
    public string unlockedLevelName = "";

    // Texts, by their keys

    public string crewGateTitle = "";
    public string crewGateFlavorText = "";

    // Its parts

    public TextRenderer title = null!;

    /// <summary>Bars the way; it turns about its joint.</summary>
    public Node lockedGateSprite = null!;

    /// <summary>Shown while the gate can be opened.</summary>
    public Node unlockedGateSprite = null!;

    /// <summary>The crew on the sign, and what asks for those who are missing.</summary>
    public Node[] friendProfilePics = [];
    public Node[] friendObjects = [];

    /// <summary>Degrees of the open bar, and the seconds in which it swings up.</summary>
    [Within(-180, 180)] public float openAngle = 106f;
    [Within(0.01, 10)] public float openingSeconds = 1.2f;

    private CrewGateState? _state;
    private BoxCollider _collider = null!;

    private static CrewGateManager Gates => CrewGateManager.instance!;

    public override void OnCreate()
    {
        base.OnCreate();
        _collider = Node.Require<BoxCollider>();
        title.Text = DialogManager.Localized(crewGateTitle);
    }

    /// <summary>Shows what the save data says of the gate.</summary>
    public void UpdateCrewGate()
    {
        CrewGateState? previous = _state;
        CrewGateState state = Gates.GetCrewGateState(unlockedLevelName);
        _state = state;
        Node.SetActive(state != CrewGateState.Hidden);
        _collider.Enabled = state == CrewGateState.Ready;
        unlockedGateSprite.SetActive(state == CrewGateState.Ready);
        ShowCrew(state);
        MetaMapManager.instance!.UpdateStageBackground(unlockedLevelName, state == CrewGateState.Complete);
        if (state == previous) return;
        MetaMapManager.instance!.GetNodeForLevel(unlockedLevelName)!.UpdateState();
        lockedGateSprite.StopTweens();
        float angle = state is CrewGateState.Locked or CrewGateState.Ready ? 0f : openAngle;
        if (previous != CrewGateState.Ready || state != CrewGateState.Complete)
        {
            lockedGateSprite.LocalEuler = new Vector3(0f, 0f, angle);
            return;
        }
        lockedGateSprite.TweenRotateTo(angle, openingSeconds).Eased(Ease.OutBack);
        Host.Sound.Post("Play_Map_Crew_Gate_Open", Node);
    }

    /// <summary>How many of the crew are still needed.</summary>
    public int GetEmptyFriendSlotCount()
    {
        if (_state != CrewGateState.Ready) return 0;
        if (SharedManagers.levelManager.GetCrewGateDefinitionForLevel(unlockedLevelName) is { IsCrewGateFree: true }) return 1;
        return Math.Max(0, Gates.GetRequiredFriendsForCrewGate(unlockedLevelName) - PersistedDataManager.instance.GetCrewGateFacebookIDs().Count);
    }

    /// <summary>Nobody is missing any more; the gate may open.</summary>
    public bool IsCrewComplete => _state == CrewGateState.Ready && GetEmptyFriendSlotCount() == 0;

    private void ShowCrew(CrewGateState state)
    {
        // A player who isn't connected with his friends doesn't see them here either.
        bool isCrewKnown = state == CrewGateState.Complete || (state == CrewGateState.Ready && SharedManagers.facebookManager.fbUserFriendsReady);
        int missing = isCrewKnown ? GetEmptyFriendSlotCount() : friendProfilePics.Length;
        for (int i = 0; i < friendProfilePics.Length; i++)
        {
            bool isHere = i < friendProfilePics.Length - missing;
            friendProfilePics[i].SetActive(isHere);
            friendObjects[i].SetActive(!isHere);
        }
        if (state == CrewGateState.Ready && isCrewKnown) ShowHelpers(friendProfilePics.Select(static picture => picture.Require<SpriteRenderer>()));
    }

    /// <summary>Puts the faces of the friends who helped into the places of a crew.</summary>
    public static void ShowHelpers(IEnumerable<SpriteRenderer> places)
    {
        foreach ((string friend, SpriteRenderer place) in PersistedDataManager.instance.GetCrewGateFacebookIDs().Zip(places))
            SharedManagers.facebookManager.LoadFriendPicture(friend, (_, picture) => place.Sprite = picture);
    }

    // Clicks

    protected override TouchItem GetUIItem() => Node.Require<TouchItem>();

    public override bool ProcessClick()
    {
        if (IsPanning) return false;
        SharedManagers.uiHelper.Tell(ScreenChoice.PlaceOnMap);
        Gates.ShowCrewGateDialog(unlockedLevelName, crewGateTitle, crewGateFlavorText);
        return false;
    }
}
