/*
 * Gathers what changes on each bone when one clip reaches one frame. The methods that record a
 * change get the node's entry from AddTriggerFrameBone, which finds or creates it, so several
 * changes to a node share one entry.
 */
namespace CustomBoneAnimation;

/// <summary>Changes of pictures that happen when a clip reaches a frame.</summary>
public sealed class TriggerFrame
{
    private static readonly SortTriggerFrameBonesAscending ByNode = new();

    public int clipIndex;
    public int frame;
    public List<TriggerFrameBone> triggerFrameBones = [];

    public TriggerFrame(int clipIndex, int frame)
    {
        this.clipIndex = clipIndex;
        this.frame = frame;
    }

    /// <summary>
    /// Copies each entry with its event list and collider, so that changing one frame's entries
    /// leaves the other's alone.
    /// </summary>
    public TriggerFrame(TriggerFrame other) : this(other.clipIndex, other.frame)
    {
        foreach (TriggerFrameBone bone in other.triggerFrameBones) triggerFrameBones.Add(new TriggerFrameBone(bone));
    }

    /// <summary>The changes of a node: those that are there already, else new ones.</summary>
    public TriggerFrameBone AddTriggerFrameBone(int boneNodeIndex)
    {
        TriggerFrameBone? bone = triggerFrameBones.FindLast(other => other.boneNodeIndex == boneNodeIndex);
        if (bone is not null) return bone;
        bone = new TriggerFrameBone(boneNodeIndex);
        triggerFrameBones.Add(bone);
        // Keeps the list in order of node index: adding 5 to 2 and 7 gives 2, 5, 7.
        triggerFrameBones.Sort(ByNode);
        return bone;
    }

    /// <summary>
    /// Gives null for a node without changes, and adds nothing.
    /// </summary>
    public TriggerFrameBone? GetTriggerFrameBone(int boneNodeIndex) =>
        triggerFrameBones.Find(bone => bone.boneNodeIndex == boneNodeIndex);

    public void AddTriggerFrameBoneUserTrigger(int boneNodeIndex, string tag) => AddTriggerFrameBone(boneNodeIndex).AddUserTriggerEvent(tag);

    /// <summary>
    /// Drops the event types recorded so far for this node; those added afterwards stand beside the
    /// hiding.
    /// </summary>
    public void AddTriggerFrameBoneHideTexture(int boneNodeIndex) => AddTriggerFrameBone(boneNodeIndex).AddHideTextureEvent();

    public void AddTriggerFrameBoneMaterialChangeOriginal(int boneNodeIndex, int materialIndex)
    {
        TriggerFrameBone bone = AddTriggerFrameBone(boneNodeIndex);
        bone.AddChangeMaterialEvent(materialIndex);
        // Must follow the material change, since it copies the current index: 3 given here and
        // then 5 through AddTriggerFrameBoneMaterialChangeNew leaves 3 as the original and 5 as
        // the material.
        bone.CaptureOriginalSettings();
    }

    public void AddTriggerFrameBoneMaterialChangeNew(int boneNodeIndex, int materialIndex) =>
        AddTriggerFrameBone(boneNodeIndex).AddChangeMaterialEvent(materialIndex);

    public void AddTriggerFrameBoneDepthChange(int boneNodeIndex, int depth) => AddTriggerFrameBone(boneNodeIndex).AddChangeDepthEvent(depth);

    /// <summary>
    /// Keeps the given collider itself, not a copy; null is recorded as a change, too.
    /// </summary>
    public void AddTriggerFrameBoneColliderChange(int boneNodeIndex, ColliderSM? collider) =>
        AddTriggerFrameBone(boneNodeIndex).AddChangeColliderEvent(collider);
}

public sealed class SortTriggerFrameBonesAscending : IComparer<TriggerFrameBone>
{
    public int Compare(TriggerFrameBone? a, TriggerFrameBone? b) => a!.boneNodeIndex.CompareTo(b!.boneNodeIndex);
}
