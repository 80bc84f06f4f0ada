using Zonkle.Game.Board.Balls;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Presentation;
using Zonkle.Physics;

namespace Zonkle.Game.Board.Pegs;

/// <summary>
/// Armour takes contacts for the peg: each strips one layer, and only a bare peg is touched. Jelly and nets lie on top
/// of half and full armour.
/// </summary>
public sealed partial class Peg
{
    public enum ArmorType
    {
        None = -1,
        Goop = 0,
        HalfArmor = 1,
        GoopedHalfArmor = 2,
        FullArmor = 3,
        GoopedFullArmor = 4,
        Webbed = 5,
        WebbedGoop = 6,
        WebbedHalfArmor = 7,
        WebbedGoopedHalfArmor = 8,
        WebbedFullArmor = 9,
        WebbedGoopedFullArmor = 10,
    }

    /// <summary>For so many seconds after a layer broke, the ball that broke it strips no further one.</summary>
    private const float WasArmoredDelay = 0.25f;

    private const int ArmorEffectPoolSize = 10;
    private const float NetDepth = -0.1f;

    // Settings. The lists have an entry for each armour state.

    public bool startArmored;
    public ArmorType armorType;
    public Template[]? armorExplosionEffectPoolTypes;
    public float[] armoredRestitution = [];
    public float[] armoredRolly = [];
    public string[] bluePegArmorSpriteIDs = [];
    public string[] blueBrickArmorSpriteIDs = [];
    public string[] greenPegArmorSpriteIDs = [];
    public string[] greenBrickArmorSpriteIDs = [];
    public string[] orangePegArmorSpriteIDs = [];
    public string[] orangeBrickArmorSpriteIDs = [];
    public string[] purplePegArmorSpriteIDs = [];
    public string[] purpleBrickArmorSpriteIDs = [];

    // State

    private ArmorType _currentArmorState = ArmorType.None;
    private bool _wasArmored;
    private double _armorRemovedTime;
    private bool _shouldSetPhysicsProperties;
    private Node? _spiderWeb;
    private Node? _explosionEffect;

    public bool IsArmored => _currentArmorState != ArmorType.None;

    public ArmorType GetArmorType() => _currentArmorState;

    /// <summary>Whether critters and the finale may pick the peg: bare, and not only since a moment ago.</summary>
    public bool CanBeTouched() => !IsArmored && !_wasArmored;

    public void SetArmored(ArmorType armoredState, bool playEffect)
    {
        ArmorType old = _currentArmorState;
        if (playEffect && old != ArmorType.None && old != armoredState)
        {
            _armorRemovedTime = Clock.Time;
            PlayArmorEffect();
            if (armoredState == ArmorType.None) Managers.pegManager.ArmorBroken(this);
        }
        _wasArmored = old != ArmorType.None;
        _currentArmorState = armoredState;
        _shouldSetPhysicsProperties = true;
        if (armoredState < ArmorType.Webbed) RemoveWeb();
        else ShowWeb(NetDepth);
        RefreshSprite();
    }

    public void GoopPeg() => SetArmored(_currentArmorState switch
    {
        ArmorType.None => ArmorType.Goop,
        ArmorType.HalfArmor => ArmorType.GoopedHalfArmor,
        ArmorType.FullArmor => ArmorType.GoopedFullArmor,
        ArmorType.Webbed => ArmorType.WebbedGoop,
        ArmorType.WebbedHalfArmor => ArmorType.WebbedGoopedHalfArmor,
        ArmorType.WebbedFullArmor => ArmorType.WebbedGoopedFullArmor,
        var gooped => gooped,
    }, false);

    /// <summary>Spins a net around the peg, drawn farther away by <paramref name="zOffset"/>.</summary>
    public void AddWeb(float zOffset)
    {
        ShowWeb(zOffset);
        SetArmored(_currentArmorState switch
        {
            ArmorType.None => ArmorType.Webbed,
            < ArmorType.Webbed => _currentArmorState + (ArmorType.WebbedGoop - ArmorType.Goop),
            var webbed => webbed,
        }, false);
    }

    private void ShowWeb(float zOffset)
    {
        if (_spiderWeb is not null || !Managers.pegManager.showSpiderWebBehindPegs) return;
        _spiderWeb = Managers.objectPoolManager.GetObject(
            ObjectPoolManager.PoolType.SpiderWeb, Node.Position + new Vector3(0f, 0f, zOffset), Quaternion.Identity);
        _spiderWeb.SetParent(Node);
        if (IsVisible) EffectManager.PunchScale(_spiderWeb, 1.3f, 0.2f, 0.2f);
        else SetWebVisible(false);
    }

    /// <summary>What is left after a contact: the outermost layer is gone.</summary>
    private static ArmorType GetNextArmorState(ArmorType state) => state switch
    {
        ArmorType.GoopedHalfArmor => ArmorType.HalfArmor,
        ArmorType.FullArmor => ArmorType.HalfArmor,
        ArmorType.GoopedFullArmor => ArmorType.FullArmor,
        > ArmorType.Webbed => state - (ArmorType.WebbedGoop - ArmorType.Goop),
        _ => ArmorType.None,
    };

    /// <summary>Whether this ball has just broken a layer of this peg and still leans on it.</summary>
    private bool IsArmorDelayActiveForThisCollision(PhysShape? physShape) =>
        _wasArmored && physShape?.GetUserData() is Ball ball && ball.lastCollision is { } last && last == _physShape
        && Clock.Time - _armorRemovedTime < WasArmoredDelay;

    private void GrowArmorEffectPool()
    {
        if (armorType == ArmorType.None || armorExplosionEffectPoolTypes is null) return;
        Managers.objectPoolManager.SetPoolSize(armorExplosionEffectPoolTypes[(int)armorType].Name, ArmorEffectPoolSize);
    }

    private void PlayArmorEffect()
    {
        // The last burst may have gone back to its pool and play for another peg by now.
        if (armorExplosionEffectPoolTypes is null || (_explosionEffect.Alive() is { ActiveInTree: true } burst && burst.Parent == Node)) return;
        _explosionEffect = Managers.effectManager.PlayPooledParticleEffect(
            armorExplosionEffectPoolTypes[(int)_currentArmorState].Name, Node.Position, null, Node);
    }

    private void RemoveWeb()
    {
        if (_spiderWeb is null) return;
        Managers.baddieManager.targetPegs.Remove(this);
        Managers.objectPoolManager.PutObject(ObjectPoolManager.PoolType.SpiderWeb, _spiderWeb);
        _spiderWeb = null;
    }

    private void SetWebVisible(bool visible)
    {
        if (_spiderWeb?.GetBelow<Renderer>() is { } web) web.Visible = visible;
    }
}
