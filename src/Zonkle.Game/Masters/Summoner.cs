using Zonkle.Game.Board.Pegs;
using Zonkle.Game.Elements;
using Zonkle.Physics;

namespace Zonkle.Game.Masters;

/// <summary>A green peg calls hopping puffers, which leave without a burst when their time is up.</summary>
public sealed class Summoner : MasterPower
{
    /// <summary>The puffer that comes. It must be one that doesn't lose the level when its turns are up.</summary>
    public Template? spawnTemplate;

    [Within(0, 20)]
    public int spawnCount = 2;

    [Within(0, 20)]
    public int superSpawnCount = 4;

    public Template? callEffect;

    public override void ActivationSetup(Peg? activatingPeg, PhysShape? activatingCollider)
    {
        if (activatingPeg is null || spawnTemplate is null) return;
        Vector3 place = activatingPeg.Node.Position - new Vector3(0f, 0f, 0.1f);
        if (callEffect is not null) Managers.effectManager.PlayParticleEffect(callEffect, place);
        int count = _isSuperPower ? superSpawnCount : spawnCount;
        for (int i = 0; i < count; i++)
        {
            var puffer = spawnTemplate.Instantiate(Managers.objectRegistry.levelObjects, place).Require<BaddieTimebomb>();
            // Balls fly through the puffer until it has landed.
            if (puffer.areCollisionsEnabled) puffer.Toggle(Managers.physLibManager.world);
            puffer.SelectTargetPeg();
        }
    }
}
