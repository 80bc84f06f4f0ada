using Zonkle.Game.Board;
using Zonkle.Game.Boosts;
using Zonkle.Screens.Lessons;

namespace Zonkle.Screens.Boosts;

/// <summary>Teaches the boost where it is new, gives the rest of the gift once that level is won, and reminds a player who keeps losing.</summary>
public sealed partial class BoostButton
{
    /// <summary>From the button to the middle of the hand, and from there to the middle of the words.</summary>
    private const float HandHeight = 0.7f;
    private const float RoomForHand = 2.3f;

    /// <summary>A lesson is about the boost: the player can't take it back.</summary>
    private bool _inTutorial;

    private TutorialHandler Lessons => Node.Require<TutorialHandler>();

    private static string Level => EngineHost.Current.Scenes.CurrentName;

    private void CheckForBoostTutorial()
    {
        Boost boost = Boosts.GetBoost(boostType)!;
        if (Level != boost.unlockedAtLevel)
        {
            if (boost.reminderTutorialName.Length > 0 && boost.ShouldShowBoostReminder()) Remind(boost);
            return;
        }
        if (Lessons.GetTutorial(boost.tutorialName) is not null && SharedManagers.levelManager.IsFirstAttemptAtCurrentLevel())
            WhenBoardEnters(BoardManager.State.ReadyToShoot, () => TeachUse(boost));
        if (boost.postLevelTutorialName.Length > 0 && !SharedManagers.levelManager.HasCompletedLevel(Level))
            Managers.boardManager.OnVictory += () => GiveRest(boost);
    }

    public bool IsPostLevelTutorialDone() => !Lessons.IsTutorialActive();

    private void Remind(Boost boost)
    {
        if (BoostManager.GetBoostInventoryCount(boostType) <= 0 && boost.reminderSeedAmount > 0)
            Boosts.GrantBoosts(boostType, boost.reminderSeedAmount, isSeeded: true, isFree: false);
        Lessons.replacements = boost.WhatItDoes;
        WhenBoardEnters(BoardManager.State.ReadyToShoot, () => StartLesson(boost.reminderTutorialName));
    }

    private void GiveRest(Boost boost)
    {
        if (!boost.SeedBoostPostLevel()) return;
        bool isDue = true;
        Managers.boardManager.AllowLevelToComplete += () => !isDue && IsPostLevelTutorialDone();
        // A bonus game that closes the finale has the screen to itself.
        WhenBoardEnters(BoardManager.State.PostLevelTutorial, () => this.InvokeWhenConditionIsTrue(() =>
        {
            isDue = false;
            string gift = boost.seedAmount == 2 ? $"Prize{boostType}" : $"Prize{boostType}Plural";
            Lessons.replacements = new() { ["{WHAT}"] = DialogManager.Localized(gift, new() { ["{COUNT}"] = $"{boost.seedAmount - 1}" }) };
            Teach(boost.postLevelTutorialName);
        }, static () => !Managers.minigameManager.isPlayed));
    }

    /// <summary>A player without the boost, because he has used it and left the level, would be led into the shop.</summary>
    private void TeachUse(Boost boost)
    {
        if (BoostManager.GetBoostInventoryCount(boostType) <= 0) return;
        Lessons.replacements = boost.WhatItDoes;
        Teach(boost.tutorialName);
    }

    private void Teach(string lesson)
    {
        _inTutorial = true;
        StartLesson(lesson);
    }

    /// <summary>The words make room for the hand that points at the button from above, wherever this window has it.</summary>
    private void StartLesson(string lesson)
    {
        Node.GetAbove<BoostButtonLayout>()?.Place();
        float hand = button.Node.Position.Y + HandHeight;
        foreach (TutorialState state in Lessons.GetTutorial(lesson)?.states ?? [])
            if (state.useArrow && MathF.Abs(state.dialogPosition.Y - hand) < RoomForHand) state.dialogPosition = new Vector3(0f, hand + RoomForHand, 0f);
        // A tap that began before the lesson would still fire during it.
        Managers.objectRegistry.touchTarget.LetGo();
        Lessons.StartTutorial(lesson);
    }

    /// <summary>Runs an action when the board next enters a state. A shot that it waits for must be the player's.</summary>
    private static void WhenBoardEnters(BoardManager.State awaited, Action action)
    {
        Managers.boardManager.OnStateChanged += OnStateChanged;

        void OnStateChanged(BoardManager.State state)
        {
            if (state != awaited || (state == BoardManager.State.ReadyToShoot && Managers.bossBattleManager.BossWillBeControllingShooter())) return;
            Managers.boardManager.OnStateChanged -= OnStateChanged;
            action();
        }
    }
}
