using Zonkle.Game.Board;
using Zonkle.Game.Presentation;
using Zonkle.Screens.Messages;

namespace Zonkle.Screens.Map;

/// <summary>Where the map opens, and the marker's way there.</summary>
public sealed partial class MetaMapManager
{
    private MetaMapIndicator? _playerIndicator;
    private bool _tweeningPlayerIndicator;

    /// <summary>Where the marker is, or sails to.</summary>
    private MetaMapClickable? _indicatorGoal;

    /// <summary>Marks the last level that is open.</summary>
    private Node? _lastUnlockedNodeEffect;

    /// <summary>What opens by itself once the marker is there.</summary>
    private MetaMapClickable? _autoClickNode;

    /// <summary>Whether something is about to open by itself. Nothing else should open on the map meanwhile.</summary>
    public bool HasAutoClickNode() => _autoClickNode is not null;

    private bool OpensNothing() => !HasAutoClickNode();

    /// <summary>Lets the marker sail on from where it is, after a change of what it may reach.</summary>
    public void DoPlayerIndicatorUpdate(bool autoClickIfAllowed)
    {
        StartTask(UpdateInNextFrame());

        IEnumerator<Wait> UpdateInNextFrame()
        {
            yield return Wait.Frame;
            SetFocusNodeAndPlayerIndicator(tweenFromCurrentPosition: true, autoClickIfAllowed);
        }
    }

    private void SetFocusNodeAndPlayerIndicator(bool tweenFromCurrentPosition, bool autoClickIfAllowed)
    {
        if (_tweeningPlayerIndicator) return;
        MapHandover handover = MapHandover.Current;
        ShowWhatIsNew(handover);
        MetaMapNode lastUnlocked = _mapNodes.FindLast(IsOpen)
            ?? throw new InvalidOperationException("The map needs a node that is open from the start: set alwaysUnlocked on its first one.");
        MetaMapNode focus = _mapNodes.Find(node => node.levelSceneName == handover.focusOnLevel && IsOpen(node)) ?? lastUnlocked;
        MetaMapNode? from = handover.tweenFromLevel is { } level ? GetNodeForLevel(level) : null;
        // Whoever reaches a shut gate waits before it.
        MetaMapClickable? gate = FindShutGate(focus);
        MetaMapClickable goal = gate ?? focus;
        bool opensByItself = autoClickIfAllowed && handover.allowAutoload;
        if (tweenFromCurrentPosition && goal == _indicatorGoal && !opensByItself) return;

        backgroundController.FocusOnNode(goal.Node);
        Host.Destroy(_lastUnlockedNodeEffect);
        _playerIndicator ??= indicatorTemplate.Instantiate<MetaMapIndicator>(backgroundController.mapRoot);
        if ((from is not null || tweenFromCurrentPosition) && !MessageManager.instance!.WillShowReturnUserFlow() && !WarnsOfMasterHeart())
        {
            if (!tweenFromCurrentPosition) _playerIndicator.StandAt(trail, from!.Node);
            SailTo(goal, opensByItself);
        }
        else
        {
            // The marker waits at the last open level, even if the map opens on an earlier one.
            if (gate is null && !Levels.HasCompletedLastLevel()) MarkAsCurrent(lastUnlocked);
            _indicatorGoal = gate ?? lastUnlocked;
            _playerIndicator.StandAt(trail, _indicatorGoal.Node);
        }
        handover.Clear();
    }

    private void SailTo(MetaMapClickable goal, bool opensByItself)
    {
        MetaMapNode? newLevel = goal is MetaMapNode level && !Levels.HasCompletedLevel(level.levelSceneName) ? level : null;
        newLevel?.SetLocked(true);
        if (newLevel is not null || goal is MetaMapCrewGate) this.InvokeAsync(effectStartDelay, () => PlayArrivalEffect(goal));
        uiController.BlockInput(true);
        (_tweeningPlayerIndicator, _indicatorGoal) = (true, goal);
        _autoClickNode = opensByItself ? goal : null;
        this.InvokeAsync(tweenStartDelay, () => _playerIndicator!.TravelTo(goal.Node, levelTweenTime).OnComplete(() =>
        {
            _tweeningPlayerIndicator = false;
            if (newLevel is not null) MarkAsCurrent(newLevel);
            if (_autoClickNode is { } next) this.InvokeAsync(loadStartDelay, () => ClickAutomatically(next));
            else uiController.BlockInput(false);
        }));
    }

    private MetaMapCrewGate? FindShutGate(MetaMapNode level) =>
        CrewGateManager.instance!.GetCrewGateState(level.levelSceneName) == MetaMapCrewGate.CrewGateState.Ready ? GetCrewGateForLevel(level.levelSceneName) : null;

    private static bool IsOpen(MetaMapNode node) => !Saved.IsLevelLocked(node.levelSceneName);

    /// <summary>Tells the player when unlimited lives end soon. The marker doesn't travel then.</summary>
    private bool WarnsOfMasterHeart()
    {
        if (!LifeManager.instance.IsMasterHeartEnding(masterHeartWarningLevels)) return false;
        ShowOnceInSight(uiController.ShowMasterHeartWarningDialog);
        return true;
    }

    private void ClickAutomatically(MetaMapClickable goal)
    {
        if (goal.ProcessClick()) return;
        // Without lives nothing opens, and the map must answer again.
        _autoClickNode = null;
        uiController.BlockInput(false);
    }

    private void PlayArrivalEffect(MetaMapClickable goal)
    {
        if (goal is not MetaMapNode node)
        {
            EffectManager.PunchScale(goal.Node, 1.3f, 0.2f, 0.2f);
            return;
        }
        node.BreakOpen();
        Get<Audio_MetaMapManager>()?.UnlockMetaMapNode(node.Node);
        bool isBoss = node.nodeType == MetaMapNodeType.BossBattle;
        PlayOn(node, isBoss ? unlockBossNodeEffectTemplate : unlockNormalNodeEffectTemplate, nodeEffectOffset);
    }

    private void MarkAsCurrent(MetaMapNode node)
    {
        bool isBoss = node.nodeType == MetaMapNodeType.BossBattle;
        _lastUnlockedNodeEffect = PlayOn(node, isBoss ? bossNodeEffectTemplate : normalNodeEffectTemplate, isBoss ? bossNodeEffectOffset : nodeEffectOffset);
    }

    private Node PlayOn(MetaMapNode node, Template effect, Vector3 offset) =>
        EffectManager.PlayMetaMapParticleEffect(effect, node.Node.Position + offset, parent: node.Node, parentMB: this);
}
