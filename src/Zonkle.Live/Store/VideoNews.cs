namespace Zonkle.Live.Store;

public enum VideoStep { Missing, Started, Rewarded, BoughtInstead }

/// <summary>What became of a rewarded video that a dialog may offer.</summary>
/// <param name="IsOffered">The dialog shows a button for one.</param>
public sealed record VideoNews(VideoStep Step, bool IsOffered, AdsMissionControl.AdsServingLocation? Place = null, AdsMissionControl.AdsRewardType? Reward = null);
