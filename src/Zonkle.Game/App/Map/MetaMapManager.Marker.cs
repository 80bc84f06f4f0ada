using Zonkle.Engine.Tweens;

namespace Zonkle.Game.App.Map;

/// <summary>Where the map is focused, and the marker's way there.</summary>
public sealed partial class MetaMapManager
{
    private MetaMapIndicator? _playerIndicator;

    /// <summary>The node that opens by itself when the marker arrives.</summary>
    private MetaMapNode? _autoClickNode;

    private bool _tweeningPlayerIndicator;
    private Node? _lastUnlockedNodeEffect;
    private Node? _focusNodeEffect;

    /// <summary>Whether a level opens by itself, or did.</summary>
    public bool HasAutoClickNode() => _autoClickNode is not null;

    private void SetFocusNodeAndPlayerIndicator(bool tweenFromCurrentPosition, bool autoClickIfAllowed)
    {
        if (_tweeningPlayerIndicator) return;
        MapHandover handover = MapHandover.Current;
        MetaMapNode lastUnlocked = _mapNodes.FindLast(static node => !Saved.IsLevelLocked(node.levelSceneName))
            ?? throw new InvalidOperationException("The map needs a node that is open from the start: set alwaysUnlocked on its first one.");
        MetaMapNode focus = _mapNodes.Find(node => node.levelSceneName == handover.focusOnLevel && !Saved.IsLevelLocked(node.levelSceneName)) ?? lastUnlocked;
        MetaMapNode? from = handover.tweenFromLevel is { } level ? GetNodeForLevel(level) : null;

        backgroundController.FocusOnNode(focus.Node);
        Host.Destroy(_lastUnlockedNodeEffect);
        Host.Destroy(_focusNodeEffect);
        _playerIndicator ??= indicatorTemplate.Instantiate<MetaMapIndicator>(backgroundController.mapRoot);

        if ((from is not null || tweenFromCurrentPosition) && !WarnsOfMasterHeart())
        {
            if (from is not null && !tweenFromCurrentPosition) _playerIndicator.StandAt(trail, from.Node);
            if (!Levels.HasCompletedLevel(focus.levelSceneName)) this.InvokeAsync(effectStartDelay, () => PlayUnlockEffect(focus));
            uiController.BlockInput(true);
            _autoClickNode = autoClickIfAllowed && handover.allowAutoload ? focus : null;
            this.InvokeAsync(tweenStartDelay, () => DoTweenFromNode(focus));
            _tweeningPlayerIndicator = true;
        }
        else
        {
            if (!Levels.HasCompletedLastLevel()) MarkAsCurrent(lastUnlocked);
            _playerIndicator.StandAt(trail, lastUnlocked.Node);
        }
        handover.Clear();
    }

    /// <summary>Unlimited lives end soon: the player is told, and the marker doesn't travel.</summary>
    private bool WarnsOfMasterHeart()
    {
        if (!Saved.GetUnlimitedLivesActive() || LifeManager.instance.GetMasterHeartRemainingLevelCount(true) > masterHeartWarningLevels) return false;
        uiController.ShowMasterHeartWarningDialog();
        return true;
    }

    private void DoTweenFromNode(MetaMapNode toNode)
    {
        _playerIndicator!.TravelTo(toNode.Node, levelTweenTime).OnComplete(() =>
        {
            _tweeningPlayerIndicator = false;
            MarkAsCurrent(toNode);
            if (_autoClickNode is null) uiController.BlockInput(false);
            else this.InvokeAsync(loadStartDelay, ClickAutomatically);
        });
    }

    private void ClickAutomatically()
    {
        // Without lives nothing opens, and the map must answer again.
        if (!_autoClickNode!.ProcessClick()) uiController.BlockInput(false);
    }

    private void PlayUnlockEffect(MetaMapNode node)
    {
        Template effect = node.nodeType == MetaMapNodeType.BossBattle ? unlockBossNodeEffectTemplate : unlockNormalNodeEffectTemplate;
        _focusNodeEffect = EffectManager.PlayMetaMapParticleEffect(effect, node.Node.Position + nodeEffectOffset, parent: node.Node, parentMB: this);
    }

    private void MarkAsCurrent(MetaMapNode node)
    {
        if (Levels.HasCompletedLevel(node.levelSceneName)) return;
        bool isBoss = node.nodeType == MetaMapNodeType.BossBattle;
        _lastUnlockedNodeEffect = EffectManager.PlayMetaMapParticleEffect(
            isBoss ? bossNodeEffectTemplate : normalNodeEffectTemplate,
            node.Node.Position + (isBoss ? bossNodeEffectOffset : nodeEffectOffset), parent: node.Node, parentMB: this);
    }
}
