using Zonkle.Engine.Widgets;

namespace Zonkle.Game.Presentation;

/// <summary>Keeps a character in front of one widget and behind those of greater depth.</summary>
public sealed class CharacterOnPanel : Component
{
    public SpriteWidget behind = null!;

    private CharacterAnimation _character = null!;

    public override void OnCreate() => _character = Node.Require<CharacterAnimation>();

    /// <summary>The queue numbers of a panel change whenever another one opens or closes.</summary>
    public override void OnBeforeDraw()
    {
        if (_character.GetRenderQueue() != behind.Queue) _character.SetRenderQueue(behind.Queue);
    }
}
