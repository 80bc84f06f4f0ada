using System.Globalization;
using CustomBoneAnimation;
using Zonkle.Engine.Splines;
using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Cannon;
using Zonkle.Game.Masters;
using Zonkle.Game.Presentation;
using Zonkle.Progress.Tunables;
using MasterPowerID = Zonkle.Game.Masters.MasterPowersManager.MasterPowerID;

namespace Zonkle.Screens.LevelStart;

/// <summary>
/// The slot machine that picks the Master of a remixed level. Its capsules leave the globe one by one and race round to
/// the cannon and back; the one that stops up there opens.
/// </summary>
public sealed class StageRemixSpinDialog : Component, IRemixSpinDialog
{
    private const string SpinButtonLocalizationID = "Remix_dialog_btn_spin";

    /// <summary>The middle of the way, where the capsules rest in the globe; its ends meet at the cannon.</summary>
    private const float Globe = 0.5f;

    /// <summary>How far from the globe's middle, in rounds, a capsule has left its place among the others.</summary>
    private const float HeapReach = 0.09f;

    // What the template holds

    public Button spinButton = null!;
    public Node leverUp = null!;
    public Node leverDown = null!;
    public Spline spline = null!;

    /// <summary>On the machine, in the order of their slots.</summary>
    public List<MasterPowerID> stageRemixMasters = [];

    /// <summary>Each holds a capsule at its place in the heap. If there are more of them than Masters, the Masters repeat in order.</summary>
    public Node[] masterSlots = [];

    // How it moves

    public float closeDelay = 2f;
    public float revealTime = 1.5f;
    public float revealScaleFactor = 1.5f;

    /// <summary>Rounds a second.</summary>
    [Within(0.01, 10)]
    public float speed = 0.6f;
    public int minimumFullSpins = 2;

    /// <summary>Rounds before the end from which on the losers drop back into the globe.</summary>
    [Within(0.01, 10)]
    public float startDropAnimationThreshold = 0.5f;
    public Ease spinEaseType = Ease.InOutQuad;
    public Ease revealEaseType = Ease.InOutSine;

    /// <summary>Which of the tunables' lists of weights holds.</summary>
    public string abTestGroup = "";

    // State

    private readonly Dictionary<MasterPowerID, int> _masterWeights = [];
    private Vector3[] _heap = [];
    private int _sumOfWeights;
    private int _chosenSlot;
    private MasterPowerID _chosenMaster;
    private float _totalSpinDistance;
    private bool _isSpinning;

    public event Action? OnPlay;

    private static Shooter Cannon => Managers.objectRegistry.primaryShooter;

    private static CharacterAnimation? Character => Cannon.Get<ShooterCharacter>()?.GetCharacterAnimation().Alive();

    // Life cycle

    public override void OnStart()
    {
        spinButton.Caption!.Text = DialogManager.Localized(SpinButtonLocalizationID);
        _heap = [.. masterSlots.Select(static slot => slot.Children[0].LocalPosition)];
        for (int i = 0; i < masterSlots.Length; i++) PlaceSlot(i, Globe);
        SetMasterWeights(GameDataTunables.IsGameDataTunablesEnabled() ? GameDataTunables.GetStageRemixWeights(Host.Scenes.CurrentName, abTestGroup) : null);
        Managers.soundManager.RemixDialogOpen();
        Cannon.masterCover?.Node.SetActive(false);
        if (Managers.objectRegistry.bucket is { } bucket) bucket.paused = true;
    }

    // The draw

    /// <summary>Takes "NAME:weight" for each Master, separated by commas; every Master weighs the same if the text can't be read.</summary>
    public void SetMasterWeights(string? text)
    {
        _masterWeights.Clear();
        if (string.IsNullOrEmpty(text)) ZDebug.Log("No tunable weight data, will use defaults");
        else
        {
            string[] entries = text.Split(',');
            if (entries.Length != stageRemixMasters.Count) ZDebug.LogError("Remix weights don't match number of masters available! Falling back to defaults", this);
            else if (!TryReadWeights(entries)) ZDebug.LogError("Couldn't parse level weight string " + text, this);
        }
        if (_masterWeights.Count == 0)
            foreach (MasterPowerID master in stageRemixMasters) _masterWeights[master] = 1;
        _sumOfWeights = _masterWeights.Values.Sum();
    }

    private bool TryReadWeights(string[] entries)
    {
        foreach (string entry in entries)
        {
            if (entry.Split(':') is not [var name, var number]) continue;
            if (!Enum.TryParse(name, out MasterPowerID master) || !int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out int weight))
            {
                _masterWeights.Clear();
                return false;
            }
            _masterWeights[master] = weight;
        }
        return true;
    }

    /// <param name="draw">From 0 to below the sum of all weights.</param>
    public MasterPowerID GetMasterForDraw(int draw)
    {
        foreach (MasterPowerID master in stageRemixMasters)
        {
            draw -= _masterWeights.GetValueOrDefault(master);
            if (draw < 0) return master;
        }
        return stageRemixMasters[^1];
    }

    // The spin

    /// <summary>Called by the machine's button.</summary>
    public void OnSpinButtonRelease()
    {
        if (_isSpinning) return;
        _isSpinning = true;
        _chosenMaster = GetMasterForDraw(_sumOfWeights > 0 ? Random.Range(0, _sumOfWeights) : 0);
        _chosenSlot = stageRemixMasters.IndexOf(_chosenMaster);
        if (_chosenSlot + stageRemixMasters.Count < masterSlots.Length && DecorRandom.Range(0f, 1f) > 0.5f) _chosenSlot += stageRemixMasters.Count;
        _totalSpinDistance = (float)_chosenSlot / masterSlots.Length + minimumFullSpins + Globe;

        spinButton.Node.SetActive(false);
        leverUp.SetActive(false);
        leverDown.SetActive(true);
        Managers.soundManager.RemixSpinStart();
        Node.TweenValue(0f, _totalSpinDistance, _totalSpinDistance / speed, OnSpinTweenUpdate).Eased(spinEaseType).OnComplete(OnSpinTweenComplete);
    }

    private void OnSpinTweenUpdate(float distance)
    {
        float left = _totalSpinDistance - distance;
        float ease = left <= startDropAnimationThreshold ? MathF.Min(MathF.Pow(MathF.Max(left, 0f) / startDropAnimationThreshold, 0.25f), 1f) : 1f;
        for (int i = 0; i < masterSlots.Length; i++)
        {
            float start = (float)i / masterSlots.Length;
            if (distance < start) break;
            float place = (distance - start - Globe) % 1f;
            if (place < 0f) place += 1f;
            PlaceSlot(i, i == _chosenSlot ? place : (1f - ease) * Globe + ease * place);
        }
        Managers.soundManager.RemixSpinTick(distance);
    }

    /// <summary>Near the middle of the way a capsule goes to its own place among the others.</summary>
    private void PlaceSlot(int index, float place)
    {
        Node slot = masterSlots[index];
        slot.Position = spline.PointAt(place);
        float inHeap = Ease.InOutSine.At(1f - Math.Clamp(MathF.Abs(place - Globe) / HeapReach, 0f, 1f));
        slot.Children[0].LocalPosition = _heap[index] * inHeap;
        slot.LocalScale = new Vector3(0.82f + 0.18f * inHeap);
    }

    private void OnSpinTweenComplete()
    {
        MasterPowersManager masters = Managers.masterPowersManager;
        Managers.soundManager.RemixSpinStop(masters.GetMasterPower(_chosenMaster));
        masters.SetCurrentMaster(_chosenMaster, false);
        // Without a default the level would count as one without a Master, on which nobody reacts to the shots.
        masters.defaultMasterPowerID = masters.currentMasterPowerID;
        Character?.Node.SetActive(true);
        if (Cannon.masterSeat is { } seat) seat.LocalScale = Vector3.One;
        Node capsule = masterSlots[_chosenSlot].Children[0];
        SpriteWidget picture = capsule.Require<SpriteWidget>();
        Vector3 startingScale = capsule.LocalScale;
        Reveal(0f);
        Node.TweenValue(0f, 1f, revealTime, Reveal).Eased(revealEaseType).OnComplete(() => this.InvokeAsync(closeDelay, Close));

        void Reveal(float alpha)
        {
            if (Character?.Get<BoneAnimation>() is { } master)
            {
                master.SetMeshColor(new Vector4(1f, 1f, 1f, alpha));
                master.UpdateColors();
            }
            picture.Alpha = 1f - alpha;
            capsule.LocalScale = startingScale * ((revealScaleFactor - 1f) * alpha + 1f);
        }
    }

    private void Close()
    {
        if (Managers.objectRegistry.bucket is { } bucket) bucket.paused = false;
        DialogManager.Answer(this, OnPlay);
    }
}
