using Zonkle.Progress.Save;

namespace Zonkle.Screens.Telemetry;

/// <summary>What is reported about the player, under the short names of the reports.</summary>
public sealed class PlayerTelemetry
{
    /// <summary>The game's version.</summary>
    public string telemetry_apv = "";

    public string telemetry_pid = "";

    /// <summary>Has paid before.</summary>
    public bool telemetry_hm;

    /// <summary>A <see cref="PersistedDataManager.MIGRATION_STATUS"/>.</summary>
    public int telemetry_mig = -1;

    /// <summary>All stars.</summary>
    public int telemetry_csc;

    /// <summary>The level last started, counted from 1.</summary>
    public int telemetry_llp = -1;

    /// <summary>The highest level started.</summary>
    public int telemetry_mlp;

    /// <summary>Running number of the round.</summary>
    public int telemetry_rid;

    /// <summary>Descriptive name of the current level.</summary>
    public string telemetry_ldn = "";

    /// <summary>Stars earned on the level.</summary>
    public int telemetry_st;

    /// <summary>Lives held at the end of the level.</summary>
    public int telemetry_lb;

    /// <summary>Lives lost on the level so far.</summary>
    public int telemetry_cll;

    // The social network

    /// <summary>The player's id there.</summary>
    public string telemetry_fbid = "";

    /// <summary>Logged in.</summary>
    public bool telemetry_fb;

    /// <summary>All friends there.</summary>
    public int telemetry_fbf;

    /// <summary>Has asked a friend for something.</summary>
    public bool telemetry_fbs;

    // Today's challenges: progress, each the rounded-up part of its target

    public int telemetry_chl1;
    public int telemetry_chl2;
    public int telemetry_chl3;
    public int telemetry_chl4;
    public int telemetry_chl5;

    /// <summary>Always 0: only the first five are reported.</summary>
    public int telemetry_chl6;

    // The stock of boosts

    /// <summary>More green pegs.</summary>
    public int telemetry_gpb = -1;

    /// <summary>More purple pegs.</summary>
    public int telemetry_ppb = -1;

    /// <summary>A Master's power that lasts longer.</summary>
    public int telemetry_smb = -1;

    /// <summary>More time for bombs.</summary>
    public int telemetry_tbb = -1;

    /// <summary>The ring of fire.</summary>
    public int telemetry_rfb = -1;

    /// <summary>More balls.</summary>
    public int telemetry_ebb = -1;

    /// <summary>The long guide.</summary>
    public int telemetry_sgb = -1;

    /// <summary>The rainbow ball.</summary>
    public int telemetry_rbb = -1;

    /// <summary>The net for eggs.</summary>
    public int telemetry_enb = -1;

    /// <summary>The burning ball.</summary>
    public int telemetry_pbb = -1;
}
