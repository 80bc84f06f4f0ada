using Zonkle.Engine.Widgets;
using Zonkle.Game.Boosts;
using Zonkle.Live.Store;
using Zonkle.Screens.Lessons;
using Zonkle.Screens.Shop;

namespace Zonkle.Screens.LevelStart;

/// <summary>A boost that can be taken along before a level: chosen with a click, bought where there is none.</summary>
public sealed class IntroDialogBoost : Component
{
    public Node unlockedButton = null!;
    public Node lockedButton = null!;
    public SpriteWidget iconSprite = null!;
    public SpriteWidget lockedIconSprite = null!;
    public SpriteWidget tile = null!;
    public Label nameLabel = null!;

    /// <summary>How many the player has; for none, a plus sign.</summary>
    public Node counter = null!;
    public Label counterText = null!;
    public Node buyIcon = null!;
    public Node check = null!;

    private bool _isBoostEnabled;

    public Boost.BoostType boostType { get; private set; } = Boost.BoostType.Unknown;

    private static BoostManager Boosts => SharedManagers.boostManager;

    public bool IsBoostEnabled() => _isBoostEnabled;

    /// <param name="type">What the tile offers; Unknown for nothing yet.</param>
    /// <param name="lockedIcon">Seen through the ice while the boost can't be used.</param>
    public void SetupBoostButton(Boost.BoostType type, string lockedIcon)
    {
        boostType = type;
        bool isUsable = type != Boost.BoostType.Unknown && Boosts.IsBoostUnlocked(type) && Boosts.CanActivateBoost(type);
        unlockedButton.SetActive(isUsable);
        lockedButton.SetActive(!isUsable);
        lockedIconSprite.Sprite = lockedIcon;
        if (!isUsable) return;
        Boost boost = Boosts.GetBoost(type)!;
        iconSprite.Sprite = boost.iconSpriteName;
        nameLabel.Text = DialogManager.Localized(boost.BoostNameStringKey);
        UpdateBoostButton();
    }

    /// <summary>Teaches the boost on the level that unlocks it, if it is one to take along; false otherwise.</summary>
    public bool TeachIfNew()
    {
        if (!unlockedButton.ActiveSelf || Boosts.GetBoost(boostType) is not { } boost || boost.unlockedAtLevel != Host.Scenes.CurrentName) return false;
        var lessons = Node.Require<TutorialHandler>();
        if (lessons.GetTutorial(boost.tutorialName) is null || BoostManager.GetBoostInventoryCount(boostType) <= 0) return false;
        lessons.replacements = boost.WhatItDoes;
        lessons.StartTutorial(boost.tutorialName);
        return true;
    }

    public void UpdateBoostButton()
    {
        int count = BoostManager.GetBoostInventoryCount(boostType);
        counterText.Text = $"{count}";
        counter.SetActive(count > 0);
        buyIcon.SetActive(count <= 0);
        check.SetActive(_isBoostEnabled);
        tile.Sprite = _isBoostEnabled ? "boost-tile-on" : "boost-tile";
    }

    /// <summary>Called by the tile's button.</summary>
    public void ToggleBoostEnabled()
    {
        if (_isBoostEnabled || !Boosts.CanActivateBoost(boostType)) _isBoostEnabled = false;
        else if (BoostManager.GetBoostInventoryCount(boostType) > 0) _isBoostEnabled = true;
        else Boosts.GetMoreBoosts(boostType, Place.PreSession, OnPurchaseEnded);
        UpdateBoostButton();
    }

    /// <summary>What was bought here is taken along. A purchase can outlast the dialog.</summary>
    private void OnPurchaseEnded(PurchaseOutcome outcome)
    {
        _isBoostEnabled |= outcome == PurchaseOutcome.Succeeded;
        if (this.Alive() is not null) UpdateBoostButton();
    }
}
