namespace Zonkle.Screens.Telemetry;

/// <summary>What is reported about one level or one visit to the map, under the short names of the reports.</summary>
public sealed class RoundTelemetry
{
    /// <summary>Shots fired.</summary>
    public int telemetry_sf;

    /// <summary>The player's score.</summary>
    public int telemetry_scr;

    /// <summary>Free balls from the score.</summary>
    public int telemetry_fbp;

    /// <summary>Free balls from the bucket.</summary>
    public int telemetry_fbb;

    /// <summary>Free balls from the coin flip.</summary>
    public int telemetry_cfw;

    /// <summary>Coin flips.</summary>
    public int telemetry_cf;

    /// <summary>Green pegs hit.</summary>
    public int telemetry_gph;

    /// <summary>Purple pegs removed.</summary>
    public int telemetry_pph;

    /// <summary>The level had no stars when it began.</summary>
    public bool telemetry_faw;

    /// <summary>Style shots.</summary>
    public int telemetry_ss;

    /// <summary>Points of the last bonus bucket.</summary>
    public int telemetry_bbp;

    /// <summary>Objectives at the start.</summary>
    public int telemetry_sob;

    /// <summary>Objectives left.</summary>
    public int telemetry_rob;

    /// <summary>Balls left.</summary>
    public int telemetry_rbc;

    /// <summary>Balls at the start.</summary>
    public int telemetry_sbc;

    /// <summary>The Master in play.</summary>
    public string telemetry_mu = "";

    /// <summary>Balls burnt by beacons.</summary>
    public int telemetry_bls;

    /// <summary>Frames a second on average. Nobody measures them for reports.</summary>
    public float telemetry_afps;

    /// <inheritdoc cref="telemetry_afps"/>
    public int telemetry_cfps;

    /// <summary>Touches of the aiming wheel.</summary>
    public int telemetry_swtc;

    /// <summary>Where the guide pointed at the first shot.</summary>
    public string telemetry_xyc = "";

    /// <summary>Presses of fast forward.</summary>
    public int telemetry_ffc;

    /// <summary>The seed of the board's colours.</summary>
    public int telemetry_rs;

    /// <summary>Ids of the A/B tests that the player takes part in.</summary>
    public string telemetry_abti = "";

    /// <summary>How the last round ended: "win", "lose" or why it was left.</summary>
    public string telemetry_eor = "";

    // A duel

    /// <summary>There was one.</summary>
    public bool telemetry_bbl;

    /// <summary>The boss's score.</summary>
    public int telemetry_bbsc = -1;

    /// <summary>"FIRST" or "SECOND": who won the toss.</summary>
    public string telemetry_bbcf = "";

    /// <summary>Shots that the boss tried in thought.</summary>
    public int telemetry_bbsri = -1;

    /// <summary>How good a shot the boss looked for.</summary>
    public float telemetry_bbsrq = -1f;

    // Friends: how many play, if that was read since the round began, and the last request to one

    public int telemetry_gf;
    public string telemetry_rloc = "";
    public string telemetry_revt = "";
    public string telemetry_rsvt = "";
    public string telemetry_rslt = "";
    public string telemetry_fbcr = "";
    public string telemetry_rtyp = "";
    public string telemetry_rqid = "";
    public string telemetry_rqrid = "";

    // The last purchase: where, what, its kind ("BOOST", "GATES" or "LIVES") and its price in cents

    public string telemetry_iaploc = "";
    public string telemetry_sku = "";
    public string telemetry_skuty = "";
    public int telemetry_iapcent = -1;
}
