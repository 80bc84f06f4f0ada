namespace CustomBoneAnimation;

public enum TRIGGER_EVENT_TYPE { UserTrigger = 0, HideTexture = 1, ChangeMaterial = 2, ChangeDepth = 3, ChangeTexture = 4, ChangePivot = 5, ChangeCollider = 6 }

/// <summary>A rectangle of a texture, from its lower left corner, in parts of the texture.</summary>
public readonly record struct UvRect(float xMin, float yMin, float width, float height);

/// <summary>What a trigger frame changes on one bone. Only what its event types name is applied.</summary>
public sealed class TriggerFrameBone
{
    public string userTriggerTag = "";
    public int boneNodeIndex;
    public List<TRIGGER_EVENT_TYPE> triggerEventTypes = [];

    /// <summary>The corners of the picture in the space of the bone's sprite node.</summary>
    public Vector3 upperLeft, bottomLeft, bottomRight, upperRight;

    public UvRect uv;
    public int materialIndex;
    public int depth;
    public ColliderSM? collider;

    // Kept for whoever makes trigger frames; firing doesn't read them.
    public Vector2 pivotOffset;
    public Vector3 localPosition;
    public float localRotation;
    public Vector2 localScale;
    public string textureGUID = "";
    public string originalTextureGUID = "";
    public int originalMaterialIndex;
    public UvRect originalUV;
    public Vector2 originalPivotOffset;

    public TriggerFrameBone(int boneNodeIndex) => this.boneNodeIndex = boneNodeIndex;

    public TriggerFrameBone(TriggerFrameBone other)
    {
        userTriggerTag = other.userTriggerTag;
        boneNodeIndex = other.boneNodeIndex;
        triggerEventTypes = [.. other.triggerEventTypes];
        (upperLeft, bottomLeft, bottomRight, upperRight) = (other.upperLeft, other.bottomLeft, other.bottomRight, other.upperRight);
        uv = other.uv;
        materialIndex = other.materialIndex;
        depth = other.depth;
        collider = other.collider is null ? null : new ColliderSM(other.collider);
        pivotOffset = other.pivotOffset;
        localPosition = other.localPosition;
        localRotation = other.localRotation;
        localScale = other.localScale;
        textureGUID = other.textureGUID;
        originalTextureGUID = other.originalTextureGUID;
        originalMaterialIndex = other.originalMaterialIndex;
        originalUV = other.originalUV;
        originalPivotOffset = other.originalPivotOffset;
    }

    public void AddUserTriggerEvent(string tag)
    {
        AddTriggerEventType(TRIGGER_EVENT_TYPE.UserTrigger);
        userTriggerTag = tag;
    }

    /// <summary>A hidden picture has nothing else to change.</summary>
    public void AddHideTextureEvent()
    {
        ClearTriggerEventTypes();
        AddTriggerEventType(TRIGGER_EVENT_TYPE.HideTexture);
    }

    public void AddChangeMaterialEvent(int materialIndex)
    {
        AddTriggerEventType(TRIGGER_EVENT_TYPE.ChangeMaterial);
        this.materialIndex = materialIndex;
    }

    public void AddChangeDepthEvent(int depth)
    {
        AddTriggerEventType(TRIGGER_EVENT_TYPE.ChangeDepth);
        this.depth = depth;
    }

    public void AddChangeColliderEvent(ColliderSM? collider)
    {
        AddTriggerEventType(TRIGGER_EVENT_TYPE.ChangeCollider);
        this.collider = collider;
    }

    public void AddTriggerEventType(TRIGGER_EVENT_TYPE kind)
    {
        if (!triggerEventTypes.Contains(kind)) triggerEventTypes.Add(kind);
    }

    public void ClearTriggerEventTypes() => triggerEventTypes.Clear();

    public void CaptureOriginalSettings()
    {
        originalTextureGUID = textureGUID;
        originalMaterialIndex = materialIndex;
        originalUV = uv;
        originalPivotOffset = pivotOffset;
    }
}

/// <summary>The clip whose trigger changed a node last, and its layer.</summary>
public sealed class TriggerFrameBoneCurrent(int boneNodeIndex)
{
    public int boneNodeIndex = boneNodeIndex;
    public string animationName = "";
    public int animationLayer = -1;
}
