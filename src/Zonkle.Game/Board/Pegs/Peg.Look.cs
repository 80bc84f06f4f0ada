namespace Zonkle.Game.Board.Pegs;

/// <summary>What the peg looks like: its sprite by colour and armour, and the clip that lights it.</summary>
public sealed partial class Peg
{
    private const float SwitchedOffAlpha = 0.2f;

    /// <summary>A brick that can't be cleared wears its style; every other peg its colour and armour.</summary>
    private void RefreshSprite()
    {
        if (!_started || isIndestructible) return;
        string name = isBrick ? Pick(BrickSprite, ArmorSprites(brick: true)) : Pick(PegSprite, ArmorSprites(brick: false));
        if (_sprite.Sprite != name) _sprite.Sprite = name;

        string Pick(string bare, string[] armored) => IsArmored ? armored[(int)_currentArmorState] : bare;
    }

    private string PegSprite => _type switch
    {
        Type.Red => "ballpeg1_l",
        Type.Green => "ballpeg3_l",
        Type.Purple => "ballpeg2_l",
        _ => "ballpeg0_l",
    };

    private string BrickSprite => _type switch
    {
        Type.Red => "brick1",
        Type.Green => "brick3",
        Type.Purple => "brick2",
        _ => "brick0",
    };

    private string IndestructibleSprite => brickStyle switch
    {
        BrickStyle.Gold => "indestructiblebrick_gold",
        BrickStyle.Silver => "indestructiblebrick_silver",
        BrickStyle.Stone => "indestructiblebrick_stone",
        BrickStyle.Wood => "indestructiblebrick_wood",
        _ => "indestructible",
    };

    private string[] ArmorSprites(bool brick) => _type switch
    {
        Type.Red => brick ? orangeBrickArmorSpriteIDs : orangePegArmorSpriteIDs,
        Type.Green => brick ? greenBrickArmorSpriteIDs : greenPegArmorSpriteIDs,
        Type.Purple => brick ? purpleBrickArmorSpriteIDs : purplePegArmorSpriteIDs,
        _ => brick ? blueBrickArmorSpriteIDs : bluePegArmorSpriteIDs,
    };

    private void PlayHitAnimation()
    {
        _animator?.Play(_type switch
        {
            Type.Red => isBrick ? "brickRed" : "pegRed",
            Type.Green => isBrick ? "brickGreen" : "pegGreen",
            Type.Purple => isBrick ? "brickPurple" : "pegPurple",
            _ => isBrick ? "brickBlue" : "pegBlue",
        });
        if (_backing is not null) _backing.Halo = HaloColor;
    }

    private void StopHitAnimation()
    {
        _animator?.Stop();
        if (_backing is not null) _backing.Halo = null;
    }

    private Color HaloColor => _type switch
    {
        Type.Red => new Color(0xFF, 0xE9, 0xA0),
        Type.Green => new Color(0xD9, 0xFF, 0xA6),
        Type.Purple => new Color(0xF6, 0xCF, 0xFF),
        _ => new Color(0xBF, 0xE6, 0xFF),
    };

    /// <summary>A brick that can't be cleared is only a shade of itself while it is switched off. Pegs stay in sight: the player must find them.</summary>
    private void RefreshAlpha()
    {
        _sprite.Alpha = _collisionsEnabled || !isIndestructible ? 1f : SwitchedOffAlpha;
        if (_backing is not null) _backing.Alpha = _shine!.Alpha = _sprite.Alpha;
    }

    private void ApplyVisibility()
    {
        _sprite.Visible = IsVisible && _curve is null;
        if (_curve is not null) _curve.Visible = IsVisible;
        if (_backing is not null) _backing.Visible = IsVisible;
        SetWebVisible(IsVisible);
    }
}
