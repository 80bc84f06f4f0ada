using System.Globalization;
using Zonkle.Engine.Json;
using Zonkle.Engine.Tweens;
using Zonkle.Engine.Widgets;
using Zonkle.Live.Store;
using Zonkle.Progress.Tunables;

namespace Zonkle.Screens.Shop;

/// <summary>A wheel of eight prizes. It picks one by weight and hands it to its owner, who gives it to the player.</summary>
public sealed class AdsSpinnerDialog : Component, IPrizeWheel
{
    private const int NUM_SLICES = 8;
    private const float SliceTurn = 1f / NUM_SLICES;

    /// <summary>What a slice holds.</summary>
    public readonly record struct LootWheelWeight(AdsMissionControl.AdsRewardType reward, int quantity, float weight);

    /// <summary>How a kind of prize looks, and what it is called.</summary>
    public sealed record RewardIcon
    {
        public AdsMissionControl.AdsRewardType reward { get; init; }

        /// <summary>For one, two ... of them; the first also stands for all other numbers.</summary>
        public List<string> spriteNames { get; init; } = [];

        public string singleItemLocalizationId { get; init; } = "";
        public string multipleItemLocalizationId { get; init; } = "";
        public bool showQuantity { get; init; }
    }

    private static readonly LootWheelWeight DefaultLoot = new(AdsMissionControl.AdsRewardType.ExtraGreenPegs, 1, 1f);

    // Settings

    public Button spinButton = null!;
    public Node spinIcon = null!;

    /// <summary>Turns a second, on average.</summary>
    [Within(0.05, 20)]
    public float speed = 0.5f;

    [Within(0, 20)]
    public int minimumFullSpins = 2;

    public Ease spinEaseType = Ease.OutCubic;
    public List<RewardIcon> rewardIcons = [];

    /// <summary>The same for plays with a Master, under his own picture.</summary>
    public RewardIcon masterIcon = new();

    /// <summary>One a slice, each with a label below it for the number.</summary>
    public List<SpriteWidget> sliceIcons = [];

    public Node wheelPivot = null!;

    /// <summary>Turns grey behind the prize.</summary>
    public Node grayTintParent = null!;
    public Color grayTint = Color.FromUnit(0.5f, 0.5f, 0.5f, 1f);

    /// <summary>Shown until there is a prize, and from then on.</summary>
    public Node waitingUI = null!;
    public Node resultUI = null!;
    public SpriteWidget resultIcon = null!;
    public Label resultQuantityLabel = null!;
    public Label resultLabel = null!;

    // State

    private LootWheelWeight[] _lootWeights = [];
    private LootWheelWeight _chosenLoot;

    /// <summary>The slice that was drawn beforehand.</summary>
    private int? _drawnSlice;

    private bool _isSpinning;
    private bool _isResultRevealed;

    /// <summary>The wheel closes with a prize and its number.</summary>
    public event Action<AdsMissionControl.AdsRewardType, int>? OnClose;

    public IReadOnlyList<LootWheelWeight> loot => _lootWeights;

    /// <summary>What a wheel can give, for whoever promises a turn of it.</summary>
    public static IEnumerable<string> GetPrizes(WheelId wheelId) =>
        GameDataTunables.GetLootWheelWeights(wheelId.ToString())?.OfType<JsonMap>().Select(static entry => entry.GetText("item_name") ?? "") ?? [$"{DefaultLoot.reward}"];

    public override void OnStart()
    {
        spinButton.Caption!.Text = DialogManager.Localized("Remix_dialog_btn_spin");
        if (_lootWeights.Length == 0) SetWheelId(WheelId.PreGame);
    }

    // The prizes

    public void SetWheelId(WheelId wheelId)
    {
        _lootWeights = ReadLoot(wheelId) ?? [.. Enumerable.Repeat(DefaultLoot, NUM_SLICES)];
        for (int i = 0; i < NUM_SLICES; i++) ShowLoot(_lootWeights[i], sliceIcons[i], sliceIcons[i].Node.GetBelow<Label>(includeInactive: true));
    }

    private LootWheelWeight[]? ReadLoot(WheelId wheelId)
    {
        if (!GameDataTunables.IsGameDataTunablesEnabled()) return null;
        if (GameDataTunables.GetLootWheelWeights(wheelId.ToString()) is not { } list)
        {
            ZDebug.LogWarning("No tunable weight data, will use defaults");
            return null;
        }
        if (list.Count != NUM_SLICES)
        {
            ZDebug.LogError($"Loot weights don't match number of slices available (expected {NUM_SLICES}, actual {list.Count}! Falling back to defaults");
            return null;
        }
        var loot = new LootWheelWeight[NUM_SLICES];
        for (int i = 0; i < NUM_SLICES; i++)
        {
            if (list[i] is not JsonMap entry || entry.GetText("item_name") is not { } name || entry.GetText("quantity") is not { } count || entry.GetText("weight") is not { } share)
            {
                ZDebug.LogWarning($"Loot weight {i} is missing keys, will use defaults");
                return null;
            }
            if (!Enum.TryParse(name, out AdsMissionControl.AdsRewardType reward) || LookOf(reward) is null
                || !int.TryParse(count, CultureInfo.InvariantCulture, out int quantity) || quantity < 1
                || !float.TryParse(share, CultureInfo.InvariantCulture, out float weight) || !(weight >= 0f) || float.IsInfinity(weight))
            {
                ZDebug.LogError($"Loot weight {i} can't be won ({name}, {count}, {share}), will use defaults");
                return null;
            }
            // No slice promises more hearts than the player has room for.
            if (reward == AdsMissionControl.AdsRewardType.ExtraLives)
                quantity = Math.Clamp(LifeManager.CalculateMaxLives() - LifeManager.instance.GetLifeCount(), 1, quantity);
            loot[i] = new LootWheelWeight(reward, quantity, weight);
        }
        return loot;
    }

    private void ShowLoot(LootWheelWeight shown, SpriteWidget icon, Label? quantityLabel)
    {
        RewardIcon look = LookOf(shown.reward)!;
        icon.Sprite = look.spriteNames[shown.quantity <= look.spriteNames.Count ? shown.quantity - 1 : 0];
        if (quantityLabel is null) return;
        quantityLabel.Node.SetActive(look.showQuantity);
        quantityLabel.Text = $"+{shown.quantity}";
    }

    private RewardIcon? LookOf(AdsMissionControl.AdsRewardType reward) => AdsMissionControl.FindMaster(reward) is { } master
        ? masterIcon with { spriteNames = [master.medalSprite] }
        : rewardIcons.Find(look => look.reward == reward);

    // Spinning

    /// <summary>Called by the one button: it spins the wheel, then takes the prize.</summary>
    public void OnSpinButtonRelease()
    {
        if (_isResultRevealed) DialogManager.Answer(this, () => OnClose?.Invoke(_chosenLoot.reward, _chosenLoot.quantity));
        else if (!_isSpinning) Spin(_drawnSlice ?? PickAny());
    }

    public (AdsMissionControl.AdsRewardType Reward, int Quantity) Draw()
    {
        int slice = PickAny();
        _drawnSlice = slice;
        return (_lootWeights[slice].reward, _lootWeights[slice].quantity);
    }

    private int PickAny() => Pick(Random.Range(0f, _lootWeights.Sum(static slice => slice.weight)));

    /// <summary>The slice on which a number from 0 to the sum of all weights falls.</summary>
    public int Pick(float drawn)
    {
        float sum = 0f;
        for (int i = 0; i < NUM_SLICES; i++)
        {
            sum += _lootWeights[i].weight;
            if (sum > drawn) return i;
        }
        return NUM_SLICES - 1;
    }

    public void Spin(int slice)
    {
        _chosenLoot = _lootWeights[slice];
        _isSpinning = true;
        spinButton.Node.SetActive(false);
        Host.Sound.Post("Play_AddSpinner", Node);
        float turns = (slice + 0.5f) * SliceTurn + minimumFullSpins;
        wheelPivot.TweenValue(0f, turns * 360f, turns / speed, TurnTo).Eased(spinEaseType).IgnoringTimeScale().OnComplete(ShowResult);
    }

    private void TurnTo(float degrees)
    {
        wheelPivot.LocalAngle = degrees;
        foreach (SpriteWidget icon in sliceIcons) icon.Node.Rotation = Quaternion.Identity;
    }

    private void ShowResult()
    {
        Host.Sound.Post("Stop_AddSpinner", Node);
        _isSpinning = false;
        _isResultRevealed = true;
        foreach (SpriteWidget widget in grayTintParent.GetAllBelow<SpriteWidget>()) widget.Color = grayTint;
        foreach (SpriteWidget icon in sliceIcons) icon.Node.SetActive(false);
        waitingUI.SetActive(false);
        resultUI.SetActive(true);
        ShowLoot(_chosenLoot, resultIcon, resultQuantityLabel);
        // Every prize is drawn once more for this size.
        resultIcon.Sprite = $"large-{resultIcon.Sprite}";

        var replacements = new Dictionary<string, string>
        {
            ["{COUNT}"] = $"{_chosenLoot.quantity}",
            ["{MASTER}"] = AdsMissionControl.TryGetMasterNameFromRewardType(_chosenLoot.reward) ?? "",
        };
        RewardIcon look = LookOf(_chosenLoot.reward)!;
        string prize = DialogManager.Localized(_chosenLoot.quantity > 1 ? look.multipleItemLocalizationId : look.singleItemLocalizationId, replacements);
        resultLabel.Text = $"{DialogManager.Localized("YOU_GOT_ID")} {prize}";
        spinButton.Caption!.Text = DialogManager.Localized("UIButtonContinue");
        spinIcon.SetActive(false);
        spinButton.Node.SetActive(true);
    }
}
