using System.Diagnostics.CodeAnalysis;

namespace Zonkle.Game.Telemetry;

/// <summary>What is reported about the player, under the short names of the reports.</summary>
[SuppressMessage("Style", "IDE1006", Justification = "The fields bear the names of the reports.")]
public sealed class PlayerTelemetry
{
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

    /// <summary>Friends there who play.</summary>
    public int telemetry_fbf;

    /// <summary>All friends there.</summary>
    public int telemetry_gf;

    /// <summary>Has asked a friend for something.</summary>
    public bool telemetry_fbs;

    // Today's challenges: progress, each the rounded-up part of its target

    public int telemetry_chl1;
    public int telemetry_chl2;
    public int telemetry_chl3;
    public int telemetry_chl4;
    public int telemetry_chl5;
}
