/*
 * Extension properties make the live managers readable as if SharedManagers declared them itself.
 * Nothing is kept here: a read looks the manager up anew, so the result follows whatever the
 * lookup finds at that moment. Code within the Zonkle.Live namespace sees them without an import,
 * while other code has to import it.
 */
using Zonkle.Live.Challenges;
using Zonkle.Live.Events;
using Zonkle.Live.Social;
using Zonkle.Live.Store;

namespace Zonkle.Live;

/// <summary>The managers of shop, friends, events and challenges, asked for as all others that outlive the scenes.</summary>
public static class LiveManagers
{
    /// <summary>
    /// The block names a type and no instance, so its members are static and are called on
    /// SharedManagers itself.
    /// </summary>
    extension(SharedManagers)
    {
        public static TransactionManager transactionManager => SharedManagers.Find<TransactionManager>();
        public static TransactionDecider transactionDecider => SharedManagers.Find<TransactionDecider>();
        public static IACCatalogManager catalogManager => SharedManagers.Find<IACCatalogManager>();
        public static MTXBundleManager mtxBundleManager => SharedManagers.Find<MTXBundleManager>();
        public static UIHelper uiHelper => SharedManagers.Find<UIHelper>();
        // This one doesn't go through Find; FacebookManager gives out its own instance.
        public static FacebookManager facebookManager => FacebookManager.GetInstance();
        public static TuvoManager tuvoManager => SharedManagers.Find<TuvoManager>();
        public static AdsMediatorManager adsMediatorManager => SharedManagers.Find<AdsMediatorManager>();
        public static AdsMissionControl adsMissionControl => SharedManagers.Find<AdsMissionControl>();
        public static EventManager eventManager => SharedManagers.Find<EventManager>();
        public static GameServiceCenter gameServiceCenter => SharedManagers.Find<GameServiceCenter>();
        public static AchievementsManager achievementsManager => SharedManagers.Find<AchievementsManager>();
        public static ChallengeManager challengeManager => SharedManagers.Find<ChallengeManager>();
    }
}
