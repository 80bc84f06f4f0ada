/*
 * Gathers the shared Player and Round fields, the boost stock and facts about the device into a
 * series of numbered events. SendQZDPPlayerData does nothing while tracking is off; otherwise it
 * passes group after group to SendBlock, which puts the round and player ids in front and hands
 * the list to Send. SendQZDPCustomEvents runs the series after its own event when its caller asks
 * for that. The fields must be filled beforehand, except for the boost counts, which
 * LoadBoostInventoryBalance refreshes on the way.
 */
using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Progress.Save;
using Zonkle.Services.SdkBridge;

namespace Zonkle.Screens.Telemetry;

/// <summary>All that is known about the player and the last round, in nine events.</summary>
public static partial class MetricsManager
{
    public static void SendQZDPPlayerData()
    {
        if (!TavrinBridge_Tracking.GetComponent().IsEnabled()) return;
        PlayerTelemetry player = Player;
        RoundTelemetry round = Round;
        // A value's place in the list decides the number of its key, so reordering changes what
        // arrives under each number. Eight values are the most a block can hold: SendBlock adds
        // two, and an eleventh would run past the ten entries of Keys.
        SendBlock(
            "first", "2595", round.telemetry_sf, player.telemetry_st, player.telemetry_csc, round.telemetry_scr, player.telemetry_lb, player.telemetry_cll,
            round.telemetry_fbp, round.telemetry_fbb);
        SendBlock(
            "second", "2596", round.telemetry_bls, round.telemetry_gph, round.telemetry_pph, round.telemetry_faw, player.telemetry_llp, player.telemetry_mlp,
            round.telemetry_bbp, round.telemetry_ss);
        SendBlock(
            "third", "2597", round.telemetry_sob, round.telemetry_rob, round.telemetry_rbc, round.telemetry_afps, round.telemetry_cfps, round.telemetry_pph,
            round.telemetry_mu, round.telemetry_cf);
        SendBlock(
            "fourth", "2598", round.telemetry_cfw, Platform.GetCurrentLanguage(), round.telemetry_swtc, round.telemetry_abti, round.telemetry_xyc,
            round.telemetry_ffc, round.telemetry_rs, player.telemetry_mig);
        // The two LeftOut marks keep keys 08 and 09 out of the event, so that telemetry_sbc still
        // goes under keyValue10.
        SendBlock(
            "fifth", "2599", player.telemetry_fb, round.telemetry_gf, player.telemetry_fbf, player.telemetry_fbs, player.telemetry_ldn, LeftOut, LeftOut,
            round.telemetry_sbc);
        // Has to come before the sixth and the eighth block, which share these counts. Without it
        // they would go out as -1 or as they were last loaded.
        LoadBoostInventoryBalance();
        SendBlock(
            "sixth", "2600", player.telemetry_gpb, player.telemetry_ppb, player.telemetry_smb, player.telemetry_tbb, player.telemetry_rfb,
            player.telemetry_ebb, player.telemetry_sgb, player.telemetry_rbb);
        // Goes out only when pegs are refilled, so a series without it has eight events.
        if (Managers.InstanceInitialized() && Managers.curatedRandomnessManager.Alive() is { refillPegs: true } refill)
            SendBlock("seventh", "2601", refill.refillPegs, refill.shufflePegsEveryShot, refill.reserveRedPegs);
        PersistedDataManager saved = PersistedDataManager.instance;
        // A coin balance of -1 says that the currency is switched off, which keeps it apart from a
        // balance of 0.
        SendBlock(
            "eighth", "2602", player.telemetry_enb, player.telemetry_pbb, saved.GetUnlimitedLivesActive(),
            SharedManagers.transactionDecider.currencyEnabled ? saved.GetCoinBalance() : -1L,
            Hardware.Model, EngineHost.Current.Display.DeviceName, EngineHost.Current.Display.DeviceVendor, Hardware.Processor);
        SendBlock(
            "ninth", "2603", SharedManagers.eventManager.IsCurrentLevelAnEventLevel(), player.telemetry_chl1, player.telemetry_chl2, player.telemetry_chl3,
            player.telemetry_chl4, player.telemetry_chl5, player.telemetry_chl6);
    }

    public static void LoadBoostInventoryBalance()
    {
        PlayerTelemetry player = Player;
        player.telemetry_gpb = BoostManager.GetBoostInventoryCount(Boost.BoostType.ExtraGreenPegs);
        player.telemetry_ppb = BoostManager.GetBoostInventoryCount(Boost.BoostType.ExtraPurplePegs);
        player.telemetry_smb = BoostManager.GetBoostInventoryCount(Boost.BoostType.SuperMaster);
        player.telemetry_tbb = BoostManager.GetBoostInventoryCount(Boost.BoostType.TimeBombExtender);
        player.telemetry_rfb = BoostManager.GetBoostInventoryCount(Boost.BoostType.RingOfFire);
        player.telemetry_ebb = BoostManager.GetBoostInventoryCount(Boost.BoostType.ExtraBalls);
        player.telemetry_sgb = BoostManager.GetBoostInventoryCount(Boost.BoostType.SuperGuide);
        player.telemetry_rbb = BoostManager.GetBoostInventoryCount(Boost.BoostType.RainbowBall);
        player.telemetry_enb = BoostManager.GetBoostInventoryCount(Boost.BoostType.EggNet);
        player.telemetry_pbb = BoostManager.GetBoostInventoryCount(Boost.BoostType.PyroBall);
    }

    /// <summary>Sends one of the nine events. Each begins with the round and the player that it is about.</summary>
    private static void SendBlock(string ordinal, string id, params ReadOnlySpan<object?> values)
    {
        Send(id, [Player.telemetry_rid, Player.telemetry_pid, .. values]);
        ZDebug.Log($"sending {ordinal} block of player data to QZDP");
    }
}
