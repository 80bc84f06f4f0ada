using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Boosts;
using Zonkle.Game.Elements;
using Zonkle.Game.Scoring.Objectives;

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
    public const string PanParameter = "ObjectPan";

    private const string StateGroup = "CurrentAudioState";

    private Shooter? _shooter;
    private Node? _bucket;
    private MusicManager? _musicManager;
    private SoundBankManager? _soundBankManager;
    private BoostManager? _boostManager;
    private LevelObjective? _currentLevelObjective;
    private ObjectiveType _levelObjectiveType = ObjectiveType.RedPeg;

    /// <summary>Units that are still missing; 0 once the music of the last one was asked for.</summary>
    private int _objectivesLeft = -1;

    private bool _masterPowerActive;

    public AudioStates CurrentAudioState { get; private set; } = AudioStates.IntroDialog;

    // Life cycle

    public override void OnStart()
    {
        _musicManager = MusicManager.instance;
        _soundBankManager = _musicManager?.Get<SoundBankManager>();
        _shooter = Host.Scenes.FindByTag("shooter")?.Get<Shooter>();
        _bucket = Host.Scenes.FindByTag("bucket");
        if (_bucket is not null) StartTask(UpdateBucketPosition());
        Post("ResetLevelRTPCs");
        // The board tells only of states that follow this one.
        Host.Sound.SetState(StateGroup, nameof(AudioStates.IntroDialog));
        _musicManager?.UpdateMusicState(AudioStates.LoadingLevel);

        Managers.boardManager.OnStateChanged += OnStateChanged;
        Managers.masterPowersManager.OnMasterPowerActivate += () => _masterPowerActive = true;
        Managers.masterPowersManager.OnMasterPowerDeactivate += () => _masterPowerActive = false;
        Managers.objectivesManager.OnObjectivesInitialized += SetLevelObjective;
        _boostManager = SharedManagers.boostManager;
        _boostManager.OnBoostActivated += HandleOnBoostActivated;
        _boostManager.OnBoostDeactivated += HandleOnBoostDeactivated;
    }

    public override void OnDestroy()
    {
        // The loops must end before their sounds are unloaded.
        Host.Sound.Post("Stop_All_Level_Loops");
        _soundBankManager.Alive()?.ClearLevelSpecificSoundBanks();
        if (_boostManager is null) return;
        _boostManager.OnBoostActivated -= HandleOnBoostActivated;
        _boostManager.OnBoostDeactivated -= HandleOnBoostDeactivated;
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
            case BoardManager.State.ShotComplete: _pegCounter = _bumperCounter = _doubleGreenCounter = 0; break;
            // Lightning may lose a level while a Master still waits for his shot.
            case BoardManager.State.LevelFinished: Host.Sound.Post("Stop_All_Level_Loops"); break;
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
        if (state == BoardManager.State.ShotComplete) UpdateLevelObjectives(_levelObjectiveType, scoring: 0);
        Host.Sound.SetState(StateGroup, CurrentAudioState.ToString());
        _musicManager?.UpdateMusicState(CurrentAudioState);
    }

    // What is left to do

    private void SetLevelObjective()
    {
        _currentLevelObjective = Managers.objectivesManager.GetPrimaryObjective();
        _levelObjectiveType = _currentLevelObjective switch
        {
            RedPegObjective => ObjectiveType.RedPeg,
            DropTheThingObjective => ObjectiveType.DropTheThing,
            EggHatcherObjective => ObjectiveType.EggHatcher,
            _ => ObjectiveType.Other,
        };
    }

    /// <summary>Something was done that may be the level's objective. When only one unit is left, the music changes.</summary>
    /// <param name="kind">What it was.</param>
    /// <param name="scoring">Orange pegs and treasures that score right now, and aren't counted yet.</param>
    private void UpdateLevelObjectives(ObjectiveType kind, int scoring = 1)
    {
        if (_objectivesLeft == 0 || kind != _levelObjectiveType || _currentLevelObjective is null) return;
        // The goal is asked anew each time: that of orange pegs is known once the board has its colours.
        int missing = _currentLevelObjective.GetGoalValue() - _currentLevelObjective.GetCurrentValue();
        switch (kind)
        {
            case ObjectiveType.RedPeg or ObjectiveType.DropTheThing: _objectivesLeft = missing - scoring; break;
            case ObjectiveType.EggHatcher:
                _objectivesLeft = missing;
                // The last egg counts as the last unit once it is cracked.
                if (missing == 1 && !Host.Scenes.FindComponents<EggHatcher>().Exists(static egg => egg.CanHatchNextHit())) _objectivesLeft = 2;
                break;
        }
        if (_objectivesLeft != 1) return;
        _musicManager?.UpdateMusicState(AudioStates.LastPeg);
        _objectivesLeft = 0;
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
