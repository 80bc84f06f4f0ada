namespace Zonkle.Game.Board.Pools;

/// <summary>Pools of effects and texts that appear many times a shot.</summary>
[ExecutionOrder(BoardOrder.Pools)]
public sealed class ObjectPoolManager : Component
{
    public enum PoolType
    {
        Unknown = -1,
        BluePegPulse = 0,
        RedPegPulse = 1,
        GreenPegPulseRemove = 2,
        GreenPegPulseAdd = 3,
        PurplePegPulse = 4,
        ExtremeSlideEffect = 5,
        PegBlueExplosion = 6,
        ExplodingBarrel = 7,
        ScorchMark = 8,
        OrangeAttack = 9,
        CannonSmoke = 10,
        ObjectiveComplete = 11,
        SonicScream = 12,
        GameText_FreeBall = 13,
        GameText_GreenPeg = 14,
        GameText_PurplePeg = 15,
        GameText_LastBall = 16,
        GameText_TotalMiss = 17,
        GameText_YourTurn = 18,
        GameText_GrimbulTurn = 19,
        GameText_CoinFlip = 20,
        GameText_Score = 21,
        SlimeHit = 22,
        GlassArmorShatter = 23,
        SludgeHit = 24,
        PegFlame = 25,
        PegDropEffect = 26,
        FeverFireworksEffect = 27,
        SpiderWeb = 28,
        ZonkleTwomp = 29,
        WrapSmokeSmall = 30,
        WebHit = 31,
        GameText_CoinFlipLost = 32,
        GameText_Minecart = 33,
        PegPollen = 34,
        PegFlower = 35,
        GameText_SecretPeg = 36,
    }

    /// <summary>One pool for each type, in the order of their numbers.</summary>
    public ObjectPool[] pools = [];

    public override void OnCreate()
    {
        int count = Enum.GetValues<PoolType>().Count(static type => type >= 0);
        if (pools.Length != count) throw new InvalidOperationException($"The board needs {count} pools, one for each type; its template lists {pools.Length}.");
        foreach (ObjectPool pool in pools) pool.Initialize();
    }

    public Node GetObject(PoolType type, Vector3 position, Quaternion rotation) => pools[(int)type].GetObject(position, rotation);

    public void PutObject(PoolType type, Node poolObject) => pools[(int)type].PutObject(poolObject);

    public void SetPoolSize(PoolType type, int newSize) => pools[(int)type].SetPoolSize(newSize);
}
