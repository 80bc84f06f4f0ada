namespace Zonkle.Live;

/// <summary>What the player can choose on the map, and in the dialogs that open there.</summary>
public enum ScreenChoice
{
    Settings,
    Friends,
    Mail,
    Lives,

    /// <summary>A level, or a gate.</summary>
    PlaceOnMap,

    // In the settings

    Music,
    Sounds,
    Help,
    TermsOfService,
    PrivacyPolicy,
    Impressum,
    BackToMap,

    // A player who wants to leave his friends is asked twice

    LeaveFriends,
    LeaveFriendsYes,
    LeaveFriendsNo,
    LeaveFriendsForGood,
    KeepFriends,

    // Ways out of the day's challenges

    CloseChallenges,
    PlayChallengeLevel,
    HelpFriendForChallenge,
}
