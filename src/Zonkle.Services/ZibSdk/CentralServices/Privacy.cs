namespace Zonkle.Services.ZibSdk.CentralServices;

public enum PrivacyType { NONE = 0, CCPA = 1, GDPR = 2, AGEGATE = 3 }

public enum PrivacyApplyType { NONE_APPLIES = 0, CCPA_APPLIES = 1, GDPR_APPLIES = 2, AGE_GATE_APPLIES = 3 }

public enum PrivacyApplyStatus { UNDETERMINED = 0, DOES_NOT_APPLY = 1, APPLY = 2 }

public enum UserResponseType { NONE = 0, CCPA_BY_PLAYER = 1, GDPR_BY_DEVICE = 2, AGE_GATE_BY_DEVICE = 3 }

public enum UserResponseStatus { UNDETERMINED = 0, PREDETERMINED = 1, DENIED = 2, ACCEPTED = 3 }

public enum UserAgeStatus { UNDETERMINED = 0, UNDERAGE = 1, AGEAPPROPRIATE = 2 }

/// <summary>Which rule holds for the player, and what he answered to it.</summary>
public sealed record PrivacyResponseStatus(
    PrivacyApplyType applyType = 0, PrivacyApplyStatus applyStatus = 0, UserResponseType responseType = 0, UserResponseStatus responseStatus = 0, UserAgeStatus ageStatus = 0);

/// <summary>A form has been shown, or couldn't be.</summary>
public sealed record ShowConsentResult(string? Status, Exception? Error, string? Placement);

/// <summary>What the player has agreed to.</summary>
public sealed record ConsentStatus
{
    public bool NoticeAccepted { get; init; }

    public string? DateOfBirth { get; init; }

    public bool UnderAge { get; init; }

    /// <summary>He was under age before the game asked.</summary>
    public bool PreExistingUnderAge { get; init; }

    public bool Teen { get; init; }

    public bool BehavioralAdsAccepted { get; init; }

    public bool PersonalizationAccepted { get; init; }

    public bool AppTrackingTransparencyApplies { get; init; }

    public bool AppTrackingTransparencyAccepted { get; init; }
}

/// <summary>The answer to every request for consent.</summary>
public sealed record ConsentUpdateResult(ConsentStatus ConsentStatus)
{
    public string? Placement { get; init; }

    public string? Error { get; init; }

    public bool DoesGDPRApply { get; init; }

    public bool DoesCCPAApply { get; init; }

    public bool DoesAgeGateApply { get; init; }

    public bool IsEligibleForAltPayments { get; init; }
}
