/*
 * Decides from the handover which level the map opens on, and either moors the marker at the
 * furthest open level or sends it travelling from another one. A journey runs in delayed steps:
 * the unlock effect, the travel, then a click on the level reached if autoload is allowed. Input
 * is blocked before the journey and given back on arrival, or after an automatic click that opened
 * nothing. The nodes must be collected before this starts.
 */
namespace Zonkle.Game.App.Map;

/// <summary>Where the map opens, and the marker's way there.</summary>
public sealed partial class MetaMapManager
{
    private MetaMapIndicator _playerIndicator = null!;

    /// <summary>The level that opens by itself once the marker is there.</summary>
    private MetaMapNode? _autoClickNode;

    /// <summary>Nothing else should open on the map meanwhile.</summary>
    public bool HasAutoClickNode() => _autoClickNode is not null;

    private void SetFocusNodeAndPlayerIndicator()
    {
        // Read throughout this method and cleared only at its end; the delayed steps keep their
        // own focus and isNew, so clearing doesn't disturb them.
        MapHandover handover = MapHandover.Current;
        ShowWhatIsNew(handover);
        // Relies on the nodes being in the order of the journey, so that the last open one is the
        // furthest.
        MetaMapNode lastUnlocked = _mapNodes.FindLast(IsOpen)
            ?? throw new InvalidOperationException("The map needs a node that is open from the start: set alwaysUnlocked on its first one.");
        // A level that is locked or has no node gives way to the furthest open one: with 0 to 3
        // open, a handover that names 5 focuses on 3.
        MetaMapNode focus = _mapNodes.Find(node => node.levelSceneName == handover.focusOnLevel && IsOpen(node)) ?? lastUnlocked;
        MetaMapNode? from = handover.tweenFromLevel is { } level ? GetNodeForLevel(level) : null;

        backgroundController.FocusOnNode(focus.Node);
        _playerIndicator = indicatorTemplate.Instantiate<MetaMapIndicator>(backgroundController.mapRoot);
        // The warning opens a dialog as it answers, so it is asked second, only when there is a
        // journey to call off.
        if (from is not null && !WarnsOfMasterHeart())
        {
            _playerIndicator.StandAt(trail, from.Node);
            bool isNew = !Levels.HasCompletedLevel(focus.levelSceneName);
            if (isNew)
            {
                // The saved game already has this level open; it is shown locked until the effect
                // breaks it open.
                focus.SetLocked(true);
                this.InvokeAsync(effectStartDelay, () => PlayUnlockEffect(focus));
            }
            uiController.BlockInput(true);
            // Set before the delays, so that HasAutoClickNode answers true for the whole journey.
            _autoClickNode = handover.allowAutoload ? focus : null;
            this.InvokeAsync(tweenStartDelay, () => DoTweenFromNode(focus, isNew));
        }
        else
        {
            // Also when an earlier level is in the middle of the screen.
            if (!Levels.HasCompletedLastLevel()) MarkAsCurrent(lastUnlocked);
            _playerIndicator.StandAt(trail, lastUnlocked.Node);
        }
        handover.Clear();
    }

    private static bool IsOpen(MetaMapNode node) => !Saved.IsLevelLocked(node.levelSceneName);

    /// <summary>Unlimited lives end soon: the player is told, and the marker doesn't travel.</summary>
    private bool WarnsOfMasterHeart()
    {
        // The limit itself still warns: with a limit of 3, 3 levels left warn and 4 don't.
        if (!Saved.GetUnlimitedLivesActive() || LifeManager.instance.GetMasterHeartRemainingLevelCount(true) > masterHeartWarningLevels) return false;
        uiController.ShowMasterHeartWarningDialog();
        return true;
    }

    private void DoTweenFromNode(MetaMapNode toNode, bool isNew)
    {
        _playerIndicator.TravelTo(toNode.Node, levelTweenTime).OnComplete(() =>
        {
            if (isNew) MarkAsCurrent(toNode);
            if (_autoClickNode is { } next) this.InvokeAsync(loadStartDelay, () => ClickAutomatically(next));
            else uiController.BlockInput(false);
        });
    }

    private void ClickAutomatically(MetaMapNode node)
    {
        // After a click that succeeds, input stays blocked and the node stays set.
        if (node.ProcessClick()) return;
        // Without lives nothing opens, and the map must answer again.
        _autoClickNode = null;
        uiController.BlockInput(false);
    }

    private void PlayUnlockEffect(MetaMapNode node)
    {
        node.BreakOpen();
        Get<Audio_MetaMapManager>()?.UnlockMetaMapNode(node.Node);
        bool isBoss = node.nodeType == MetaMapNodeType.BossBattle;
        PlayOn(node, isBoss ? unlockBossNodeEffectTemplate : unlockNormalNodeEffectTemplate, nodeEffectOffset);
    }

    private void MarkAsCurrent(MetaMapNode node)
    {
        bool isBoss = node.nodeType == MetaMapNodeType.BossBattle;
        PlayOn(node, isBoss ? bossNodeEffectTemplate : normalNodeEffectTemplate, isBoss ? bossNodeEffectOffset : nodeEffectOffset);
    }

    private void PlayOn(MetaMapNode node, Template effect, Vector3 offset) =>
        EffectManager.PlayMetaMapParticleEffect(effect, node.Node.Position + offset, parent: node.Node, parentMB: this);
}
