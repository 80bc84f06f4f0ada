namespace Zonkle.Game.Presentation.Audio;

/// <summary>
/// The one place where what happens on a board becomes sound: an operation for each moment, called by whoever makes it
/// happen. It tells the music of the board's states and of what is left to do.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed partial class SoundManager : Component
{
    /// <summary>The numbers are what the music manager is told; the names are a state of the sound engine.</summary>
    public enum AudioStates
    {
        IntroDialog = 0,
        ObjectiveBanner = 1,
        InstructionsDialog = 2,
        RevealBoard = 3,
        BeforeFirstShot = 4,
        ReadyToShoot = 5,
        ReadyToShootFromSecondaryCannon = 6,
        ShotInProgress = 7,
        ShotComplete = 8,
        AboutToLose = 9,
        LastPeg = 10,
        FeverMode = 11,
        LevelFinished = 12,
        PointOfLoss = 13,
        Lose = 14,
        LoadingLevel = 15,
        MetaMap = 16,
        Boss_Loading_Level = 17,
        Boss_Win = 18,
        Boss_Lose = 19,
        NoState = 20,
    }

    public enum ObjectiveType { RedPeg = 0, DropTheThing = 1, EggHatcher = 2, Other = 3 }

    /// <summary>The world x of what sounds.</summary>
    internal const string PanParameter = "ObjectPan";

    private const string StateGroup = "CurrentAudioState";

    private Shooter? shooter;
    private Node? bucket;
    private MusicManager? musicManager;
    private SoundBankManager? soundBankManager;
    private BoostManager? boostManager;
    private LevelObjective? CurrentLevelObjective;
    private ObjectiveType levelObjectiveType = ObjectiveType.RedPeg;
    private int objectivesGoal = -1;

    /// <summary>Units that are still missing; 0 once the music of the last one was asked for.</summary>
    private int objectivesLeft = -1;

    private MasterPowersManager.MasterPowerID CurrentMasterPower;
    private bool MasterPowerActive;

    public AudioStates CurrentAudioState { get; private set; } = AudioStates.IntroDialog;

    // Life cycle

    public override void OnStart()
    {
        musicManager = MusicManager.instance;
        soundBankManager = musicManager?.Get<SoundBankManager>();
        shooter = Host.Scenes.FindByTag("shooter")?.Get<Shooter>();
        bucket = Host.Scenes.FindByTag("bucket");
        if (bucket is not null) StartTask(UpdateBucketPosition());
        Post("ResetLevelRTPCs");
        musicManager?.UpdateMusicState(AudioStates.LoadingLevel);

        Managers.boardManager.OnStateChanged += OnStateChanged;
        Managers.masterPowersManager.OnMasterPowerActivate += HandleOnMasterPowerActivate;
        Managers.masterPowersManager.OnMasterPowerDeactivate += HandleOnMasterPowerDeactivate;
        Managers.masterPowersManager.OnMasterChanged += GetMasterInformation;
        Managers.objectivesManager.OnObjectivesInitialized += SetLevelObjective;
        boostManager = SharedManagers.boostManager;
        boostManager.OnBoostActivated += HandleOnBoostActivated;
        boostManager.OnBoostDeactivated += HandleOnBoostDeactivated;
    }

    public override void OnDestroy()
    {
        // The loops end before the sounds that they play go.
        Host.Sound.Post("Stop_All_Level_Loops");
        soundBankManager.Alive()?.ClearLevelSpecificSoundBanks();
        if (boostManager is null) return;
        boostManager.OnBoostActivated -= HandleOnBoostActivated;
        boostManager.OnBoostDeactivated -= HandleOnBoostDeactivated;
    }

    // The board's state

    private void OnStateChanged(BoardManager.State state)
    {
        switch (state)
        {
            case BoardManager.State.ObjectiveBanner: Post("Play_Objective_Banner"); break;
            case BoardManager.State.RevealBoard: Post("Play_Reveal_Board"); break;
            case BoardManager.State.AboutToLose: Post("Play_Objective_Failed_Dialog"); break;
            case BoardManager.State.ShotInProgress: StopSuperGuide(); break;
            case BoardManager.State.ReadyToShootFromSecondaryCannon when Host.Scenes.FindByTag("ball") is { } ball:
                PostAt("Play_Ball_Caught_In_Side_Cannon", ball);
                break;
            case BoardManager.State.ShotComplete: pegCounter = bumperCounter = doubleGreenCounter = 0; break;
        }
        CurrentAudioState = state switch
        {
            BoardManager.State.IntroDialog => AudioStates.IntroDialog,
            BoardManager.State.ObjectiveBanner => AudioStates.ObjectiveBanner,
            BoardManager.State.InstructionsDialog => AudioStates.InstructionsDialog,
            BoardManager.State.RevealBoard => AudioStates.RevealBoard,
            BoardManager.State.BeforeFirstShot => AudioStates.BeforeFirstShot,
            BoardManager.State.ReadyToShoot => AudioStates.ReadyToShoot,
            BoardManager.State.ReadyToShootFromSecondaryCannon => AudioStates.ReadyToShootFromSecondaryCannon,
            BoardManager.State.ShotInProgress => AudioStates.ShotInProgress,
            BoardManager.State.ShotComplete when CurrentAudioState != AudioStates.FeverMode => AudioStates.ShotComplete,
            BoardManager.State.AboutToLose => AudioStates.AboutToLose,
            BoardManager.State.LevelFinished => AudioStates.LevelFinished,
            _ => CurrentAudioState,
        };
        if (state == BoardManager.State.ShotComplete) UpdateLevelObjectives(levelObjectiveType);
        Host.Sound.SetState(StateGroup, CurrentAudioState.ToString());
        musicManager?.UpdateMusicState(CurrentAudioState);
    }

    // What is left to do

    private void SetLevelObjective()
    {
        CurrentLevelObjective = Managers.objectivesManager.GetPrimaryObjective();
        levelObjectiveType = CurrentLevelObjective switch
        {
            RedPegObjective => ObjectiveType.RedPeg,
            DropTheThingObjective => ObjectiveType.DropTheThing,
            EggHatcherObjective => ObjectiveType.EggHatcher,
            _ => ObjectiveType.Other,
        };
        objectivesGoal = objectivesLeft = CurrentLevelObjective?.GetGoalValue() ?? -1;
    }

    /// <summary>Something that may be the level's aim was done: before the last unit the music holds its breath.</summary>
    private void UpdateLevelObjectives(ObjectiveType kind)
    {
        if (objectivesLeft == 0 || kind != levelObjectiveType || CurrentLevelObjective is null) return;
        int missing = objectivesGoal - CurrentLevelObjective.GetCurrentValue();
        switch (kind)
        {
            case ObjectiveType.RedPeg or ObjectiveType.DropTheThing:
                // During a shot the unit that scores right now isn't counted yet.
                objectivesLeft = CurrentAudioState == AudioStates.ShotComplete ? missing : missing - 1;
                break;
            case ObjectiveType.EggHatcher:
                objectivesLeft = missing;
                // The last egg counts as the last unit once it is cracked.
                if (missing == 1 && !Host.Scenes.FindComponents<EggHatcher>().Exists(static egg => egg.CanHatchNextHit())) objectivesLeft = 2;
                break;
        }
        if (objectivesLeft != 1) return;
        musicManager?.UpdateMusicState(AudioStates.LastPeg);
        objectivesLeft = 0;
    }

    // The Master

    private void GetMasterInformation() => CurrentMasterPower = Managers.masterPowersManager.currentMasterPowerID;

    private void HandleOnMasterPowerActivate()
    {
        MasterPowerActive = true;
        GetMasterInformation();
    }

    private void HandleOnMasterPowerDeactivate()
    {
        MasterPowerActive = false;
        if (CurrentMasterPower != MasterPowersManager.MasterPowerID.SONIC_SCREAM) return;
        Post("Stop_Bat_Inhale_Loop");
        Stop(Tracker.Cannon);
    }

    // By name

    /// <summary>Posts an event that a template names: on an object and from its place, or for the whole board.</summary>
    public void GenericSoundEvent(string name, Node? emitter)
    {
        if (emitter is null) Post(name);
        else PostAt(name, emitter);
    }

    public void UpdateObjectPositionRTPC(Node? emitter)
    {
        if (emitter is not null) Host.Sound.SetParameter(PanParameter, emitter.Position.X, emitter);
    }

    private void Post(string name) => Host.Sound.Post(name, Node);

    private void PostAt(string name, Node emitter)
    {
        UpdateObjectPositionRTPC(emitter);
        Host.Sound.Post(name, emitter);
    }

    private void PostAt(string name, float x)
    {
        Host.Sound.SetParameter(PanParameter, x, Node);
        Post(name);
    }
}
