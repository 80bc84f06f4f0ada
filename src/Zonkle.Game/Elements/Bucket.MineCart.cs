using Zonkle.Engine.Tweens;
using Zonkle.Physics;

namespace Zonkle.Game.Elements;

/// <summary>The bucket as Ruckel's mine cart: it no longer swings by itself, the player drags it.</summary>
public sealed partial class Bucket
{
    private const float CenteringTime = 0.3f;
    private const float HandleDelay = 0.2f;
    private const float HandleGrowTime = 1.4f;
    private const float HandleShrinkTime = 0.5f;
    private const string CenteringTween = "mineCartCentering";
    private const string HandleTween = "mineCartHandle";

    private Vector3 _manuallyControlledHandleStartingScale = Vector3.One;

    // Settings

    /// <summary>Half the way that the cart can be dragged, in board units.</summary>
    [Within(0, 10)]
    public float draggableRange = 4.5f;

    /// <summary>What the cart catches, in world units around its place.</summary>
    public Bounds minecartCatchingArea = Bounds.Around(new Vector2(0f, 0.3f), new Vector2(2f, 0.8f));

    /// <summary>The cart's picture, shown in place of the usual ones.</summary>
    public Node? minecart;

    /// <summary>What leans while the cart is dragged, and the dynamite that slips about on it.</summary>
    public Node? draggableBucketRoot;
    public Node? smallDynamites;

    /// <summary>The rocket on the cart, its light before the launch, and where it starts.</summary>
    public Node? rocketPreview;
    public SpriteRenderer? rocketFlash;
    public Node? rocketExplosionPlaceholder;

    /// <summary>Grows out of the cart while it can be dragged.</summary>
    public Node? manuallyControlledHandle;

    /// <summary>The player drags it.</summary>
    public bool isManuallyControlled { get; private set; }

    // Actions

    public void SetManuallyControlled(bool on)
    {
        if (on == isManuallyControlled) return;
        isManuallyControlled = on;
        DropShape();
        // In the finale the boats catch the balls: the bucket, which nobody sees any more, must not stop them.
        if (_activated && Managers.physLibManager.world is { } world) CreatePhysicsObject(world);
        if (on) BecomeMineCart();
        else BecomeBucket();
    }

    public void SetPositionX(float x)
    {
        float reach = Managers.boardManager.boardScale * draggableRange;
        Node.StopTweens(CenteringTween);
        Node.Position = Node.Position with { X = Math.Clamp(x, -reach, reach) };
        RefreshPhysics();
    }

    private void BecomeMineCart()
    {
        minecart?.SetActive(true);
        bucketRoot?.SetActive(false);
        Managers.soundManager.RuckelActivateMineCart();
        if (manuallyControlledHandle is { } handle)
        {
            handle.SetActive(true);
            handle.StopTweens(HandleTween);
            handle.TweenScaleTo(_manuallyControlledHandleStartingScale, HandleGrowTime).Named(HandleTween).After(HandleDelay).Eased(Ease.OutElastic);
        }
        Node.TweenMoveTo(Node.Position with { X = 0f }, CenteringTime).InWorld().Named(CenteringTween).OnUpdate(_ => RefreshPhysics());
        _physShape?.SetVelocity(0f, 0f);
        RefreshPhysics();
    }

    private void BecomeBucket()
    {
        Node.StopTweens(CenteringTween);
        if (manuallyControlledHandle is { } handle)
        {
            handle.StopTweens(HandleTween);
            handle.TweenScaleTo(new Vector3(0f, 0f, 1f), HandleShrinkTime).Named(HandleTween).Eased(Ease.InBack).OnComplete(ShowBucketAgain);
        }
        else
        {
            ShowBucketAgain();
        }
        // The sine goes on from where the cart was left.
        float reach = Managers.boardManager.boardScale * movementAmplitude;
        float x = Math.Clamp(Node.Position.X, -reach, reach);
        Node.Position = Node.Position with { X = x };
        if (reach > 0f && movementFrequency > 0f) _timer = MathF.Asin(x / reach) / (2f * MathF.PI * movementFrequency);
    }

    private void ShowBucketAgain()
    {
        minecart?.SetActive(false);
        bucketRoot?.SetActive(true);
        Managers.soundManager.RuckelDeactivateMineCart();
    }

    private void HideHandle()
    {
        if (manuallyControlledHandle is not { } handle) return;
        _manuallyControlledHandleStartingScale = handle.LocalScale;
        handle.SetActive(false);
        handle.LocalScale = new Vector3(0f, 0f, 1f);
    }

    private void RefreshPhysics()
    {
        if (_physShape is not PhysShapePoly shape) return;
        shape.SetPos(Node.Position.X, Node.Position.Y);
        shape.EnsureLines();
    }
}
