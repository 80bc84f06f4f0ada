/*
 * Turns moments of a level into events for the sound engine and states for the music: dialogs,
 * pauses, the remix wheel, duels, the finale, style shots and the results. A caller reports a
 * moment, and the method picks the event and sends it by Post from the manager's own node, or by
 * PostAt from where another object is. Music goes through _musicManager, which OnStart looks up;
 * while there is none, those calls do nothing. The finale also starts and stops trackers, and sets
 * CurrentAudioState, which the board's state handler reads afterwards.
 */
using Zonkle.Game.Masters;
using Zonkle.Game.Scoring;
using Zonkle.Game.Scoring.Fever;

namespace Zonkle.Game.Presentation.Audio;

/// <summary>The level's flow, its dialogs, the finale and the results.</summary>
public sealed partial class SoundManager
{
    /// <summary>The remix wheel ticks when this part of each eighth of a turn has passed.</summary>
    private const float TickPlace = 0.09f;

    private static readonly string[] StarEvents = ["Play_Star_01", "Play_Star_02", "Play_Star_03"];

    /// <summary>
    /// Number of the next star to pop in, counted from 1, so the index into StarEvents is one less.
    /// </summary>
    private int _starCounter = 1;
    private int _tWOMPletterCount;
    /// <summary>
    /// Whether the wheel was past the tick place at the last report; it keeps one pass from ticking
    /// on every call.
    /// </summary>
    private bool _remixTicked;

    // Flow and dialogs

    public void PostDialogOpen(bool success)
    {
        Post(success ? "Play_Level_Win_Dialog" : "Play_Level_Lose_Dialog");
        // Only a defeat changes the music here; after a win it stays in the state it already has.
        if (!success) _musicManager?.UpdateMusicState(AudioStates.Lose);
    }

    public void ReloadingLevel() => _musicManager?.UpdateMusicState(AudioStates.LoadingLevel);

    public void LevelPaused()
    {
        Post("Play_UI_Pause");
        HoldLoops();
    }

    /// <summary>The board stands still, also when the player has gone to another window: a burning ball must not crackle on.</summary>
    public void HoldLoops() => Host.Sound.Post("Level_Paused");

    /// <summary>
    /// Counterpart of HoldLoops: both post without an emitter, so they address the whole engine and
    /// not just sounds on this node.
    /// </summary>
    public void LevelUnpaused() => Host.Sound.Post("Level_Unpaused");

    public void LoadingNextBossLevel() => _musicManager?.BossBattleMusicState(AudioStates.Boss_Loading_Level);

    public void BossBattleOutcome(bool win) => _musicManager?.BossBattleMusicState(win ? AudioStates.Boss_Win : AudioStates.Boss_Lose);

    /// <summary>The last target of a duel is hit; a duel has no finale.</summary>
    public void BossBattleFever()
    {
        Post("Play_Last_Peg_Hit");
        // CurrentAudioState is left alone, unlike in the finale of a normal level, so the board's
        // next ShotComplete still takes effect.
        _musicManager?.BossBattleMusicState(AudioStates.FeverMode);
    }

    /// <summary>The cannon of a duel changes hands.</summary>
    public void Turn(bool isBoss) => Post(isBoss ? "Play_Boss_Turn" : "Play_Your_Turn");

    public void PointOfLoss() => _musicManager?.UpdateMusicState(AudioStates.PointOfLoss);

    public void RemixDialogOpen() => Post("Play_Remix_Dialog_Open");

    public void RemixSpinStart() => Post("Play_Remix_Spin_Start");

    /// <param name="distance">How far the wheel has turned, in turns.</param>
    public void RemixSpinTick(float distance)
    {
        // The first remainder drops whole turns, the second gives the place within an eighth. At
        // 1.20 turns that is 0.075, not yet past; at 1.22 it is 0.095, so the tick sounds. It can
        // sound again only after a call has seen the wheel below 0.09 in a later eighth.
        bool isPast = distance % 1f % 0.125f >= TickPlace;
        if (isPast && !_remixTicked) Post("Play_Remix_Spin_Tick");
        _remixTicked = isPast;
    }

    public void RemixSpinStop(MasterPower? master) => Post("Play_Remix_Spin_Stop");

    /// <summary>A Master speaks: the event has the name of the picture, so that "characters/evil-orvik" gives "Play_Evil_Orvik".</summary>
    public void MasterDialogBoxOpen(Template masterSpritePrefab)
    {
        // Without a slash LastIndexOf gives -1, so the cut starts at 0 and the whole name is used.
        string name = masterSpritePrefab.Name[(masterSpritePrefab.Name.LastIndexOf('/') + 1)..];
        // Each part between hyphens needs at least one character, because word[0] is read. The
        // result must match an event's name, so renaming a picture changes which event is posted.
        Post("Play_" + string.Join('_', name.Split('-').Select(static word => char.ToUpperInvariant(word[0]) + word[1..])));
    }

    public void CoinFlipStart() => Post("Play_CoinFlip_Start");

    public void CoinFlipOutcome(bool outcome) => Post(outcome ? "Play_CoinFlip_Outcome_Positive" : "Play_CoinFlip_Outcome_Negative");

    public void CuratedRandomnessDisplayText() => Post("Play_Curated_Randomness_Display_Text");

    public void CuratedRandomnessShufflePegs() => Post("Play_Curated_Randomness_Shuffle_Pegs");

    public void CuratedRandomnessDropPegs() => Post("Play_Curated_Randomness_Drop_Pegs");

    // The finale

    public void HandleCameraZoom(FeverManager.State zoomState)
    {
        switch (zoomState)
        {
            case FeverManager.State.ZoomIn:
                Post("Play_Camera_Zoom_In");
                // The tracker reports the ball's distance until one of the two zoom-outs below
                // stops it, or until the ball or the peg is gone.
                Start(Tracker.LastRedPeg, UpdateDistanceToLastRedPeg());
                break;
            case FeverManager.State.MissZoomOut:
                // After the last target of a duel the camera zooms out in the same way, though nothing was missed.
                if (!Managers.objectivesManager.AreAllObjectivesSatisfied()) Post("Play_Camera_Zoom_Out_Miss");
                Stop(Tracker.LastRedPeg);
                break;
            case FeverManager.State.FeverZoomOut:
                Post("Play_Last_Peg_Hit");
                Post("Play_Extreme_Fever_Text");
                // Set here because the finale begins with the camera and not with a state of the
                // board. OnStateChanged keeps FeverMode when ShotComplete follows, so the finale's
                // music isn't replaced by that of a finished shot.
                CurrentAudioState = AudioStates.FeverMode;
                _musicManager?.UpdateMusicState(AudioStates.FeverMode);
                // The engine's state must be set by hand as well, since only OnStateChanged does
                // it otherwise from CurrentAudioState.
                Host.Sound.SetState(StateGroup, nameof(AudioStates.FeverMode));
                Stop(Tracker.LastRedPeg);
                break;
        }
    }

    public void StartBallFeverTrail(Node ball)
    {
        Host.Sound.Post("Play_Ball_Fever_Trail_Start", ball);
        // Pan and height run as two tasks of one kind, so a single Stop ends both. Start doesn't
        // end earlier trackers of its kind, which is what lets them run side by side.
        Start(Tracker.FeverBall, UpdateObjectPan(ball));
        Start(Tracker.FeverBall, UpdateObjectHeight(ball));
    }

    /// <summary>
    /// Reached from outside, or from the pan tracker with null once its ball no longer exists.
    /// Trackers are ended by kind, so no ball is needed for it.
    /// </summary>
    public void StopBallFeverTrail(Node? ball)
    {
        Stop(Tracker.FeverBall);
        Post("Play_Ball_Fever_Trail_Stop");
    }

    public void PlayFeverRainbowAnimation() => Post("Play_Fever_Rainbow");

    public void PlayFeverHaloCollide(Node divider) => PostAt("Play_Fever_Halo", divider);

    public void BallInBoat(Node boat) => PostAt("Play_Fever_Boat", boat);

    public void PlayTWOMPLetterPopup(Node letter)
    {
        // Raised before the name is built, so the first letter posts the event ending in 1.
        _tWOMPletterCount++;
        PostAt("Play_TWOMP_Letter_" + _tWOMPletterCount, letter);
    }

    // What a shot was worth

    /// <summary>The score has reached the next star while the shot still runs.</summary>
    public void StarReached(int star) => Post("Play_Star_Reached_" + star);

    /// <param name="mark">From 1: that of x2.</param>
    public void MultiplierRaised(int mark) => Post("Play_Multiplier_" + mark);

    public void StyleShot(StyleShotsManager.StyleShot shotType)
    {
        // Outside a running shot a style shot neither sounds nor counts for the objective.
        if (!IsShotRunning) return;
        switch (shotType)
        {
            // These two styles may also be the level's objective. If a treasure drops with the
            // goal at 3 and 1 counted, 2 are missing, less the one scoring now leaves 1, and the
            // music changes to LastPeg. For eggs the scoring amount isn't subtracted.
            case StyleShotsManager.StyleShot.PhoenixHatch: UpdateLevelObjectives(ObjectiveType.EggHatcher); break;
            case StyleShotsManager.StyleShot.DropTheThing: UpdateLevelObjectives(ObjectiveType.DropTheThing); break;
        }
        // A style without an event gives null and stays silent, but its objective has been handled
        // by then.
        if (StyleShotEvent(shotType) is { } name) Post(name);
    }

    /// <summary>
    /// Written out because the event doesn't always follow from the member's name: PhoenixHatch has
    /// no "SS" in its event. A new style stays silent until it gets a line here.
    /// </summary>
    private static string? StyleShotEvent(StyleShotsManager.StyleShot shot) => shot switch
    {
        StyleShotsManager.StyleShot.LongShot => "Play_SS_Long_Shot",
        StyleShotsManager.StyleShot.DoubleLongShot => "Play_SS_Double_Long_Shot",
        StyleShotsManager.StyleShot.TripleLongShot => "Play_SS_Triple_Long_Shot",
        StyleShotsManager.StyleShot.SuperLongShot => "Play_SS_Super_Long_Shot",
        StyleShotsManager.StyleShot.KickTheBucket => "Play_SS_Kick_The_Bucket",
        StyleShotsManager.StyleShot.ExtremeSlide => "Play_SS_Extreme_Slide",
        StyleShotsManager.StyleShot.OrangeAttack => "Play_SS_Orange_Attack",
        StyleShotsManager.StyleShot.CoolClear => "Play_SS_Cool_Clear",
        StyleShotsManager.StyleShot.FreeBallSkills => "Play_SS_Free_Ball_Skills",
        StyleShotsManager.StyleShot.LuckyBounce => "Play_SS_Lucky_Bounce",
        StyleShotsManager.StyleShot.BossBattleBucketBonus => "Play_SS_Boss_Battle_Bucket_Bonus",
        StyleShotsManager.StyleShot.BossBattleCompleteMiss => "Play_SS_Boss_Battle_Complete_Miss",
        StyleShotsManager.StyleShot.BossBattleNoOrangePegs => "Play_SS_Boss_Battle_No_Orange_Pegs",
        StyleShotsManager.StyleShot.PhoenixHatch => "Play_Phoenix_Hatch",
        StyleShotsManager.StyleShot.DropTheThing => "Play_SS_Drop_The_Thing",
        StyleShotsManager.StyleShot.DropIntoBucket => "Play_SS_Drop_Into_Bucket",
        StyleShotsManager.StyleShot.BlazeOfGlory => "Play_SS_Blaze_Of_Glory",
        StyleShotsManager.StyleShot.BonusPeg => "Play_SS_Bonus_Peg",
        StyleShotsManager.StyleShot.MegaExtremeSlide => "Play_SS_Mega_Extreme_Slide",
        StyleShotsManager.StyleShot.DoubleGuide => "Play_SS_Double_Guide",
        StyleShotsManager.StyleShot.MultiballMadness => "Play_SS_Multiball_Madness",
        StyleShotsManager.StyleShot.TriplePlay => "Play_SS_Tripple_Play",
        StyleShotsManager.StyleShot.WallSkillz => "Play_SS_Wall_Skillz",
        StyleShotsManager.StyleShot.FreeBallFrenzy => "Play_SS_Free_Ball_Frenzy",
        StyleShotsManager.StyleShot.OffTheWall => "Play_SS_Off_The_Wall",
        _ => null,
    };

    // Results

    public void PlayStarSlideIn() => Post("Play_Stars_Slide_In");

    public void PlayStarPopIn()
    {
        // Three stars have a sound; a fourth call would post nothing but still count, so the index
        // never leaves the array.
        if (_starCounter <= StarEvents.Length) Post(StarEvents[_starCounter - 1]);
        _starCounter++;
    }

    public void PlayFeverScoreTallyStart() => Post("Play_Fever_Score_Tally_Start");

    public void PlayFeverScoreTallyStop() => Post("Play_Fever_Score_Tally_Stop");

    /// <summary>
    /// A won duel shares the start event of the finale's tally; only a lost one has its own.
    /// </summary>
    public void PlayBossScoreTallyStart(bool playerWon) => Post(playerWon ? "Play_Fever_Score_Tally_Start" : "Play_Fever_Score_Tally_Start_Lose");
}
