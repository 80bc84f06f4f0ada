namespace Zonkle.Game.Board.Pools;

/// <summary>
/// Pools of effects and texts that appear many times a shot. A pool bears the name of its template and is made when it is
/// first asked for, so that a new effect needs nothing but its template.
/// </summary>
[ExecutionOrder(BoardOrder.Pools)]
public sealed class ObjectPoolManager : Component
{
    /// <summary>How many copies are built with the level. Only for pools that would hold up a frame of play if they were filled in it.</summary>
    public Dictionary<string, int> initialSizes = [];

    private readonly Dictionary<string, ObjectPool> _pools = [];

    /// <summary>The pools that the game's own code names.</summary>
    public static class PoolType
    {
        /// <summary>No pool.</summary>
        public const string Unknown = "";

        public const string BluePegPulse = "effects/blue-peg-pulse";
        public const string CannonSmoke = "effects/cannon-smoke";
        public const string ExplodingBarrel = "effects/exploding-barrel";
        public const string ExtremeSlideEffect = "effects/extreme-slide-effect";
        public const string FeverFireworksEffect = "effects/fever-fireworks-effect";
        public const string GameText_CoinFlip = "texts/coin-flip";
        public const string GameText_CoinFlipLost = "texts/coin-flip-lost";
        public const string GameText_FreeBall = "texts/free-ball";
        public const string GameText_GreenPeg = "texts/green-peg";
        public const string GameText_GrimbulTurn = "texts/grimbul-turn";
        public const string GameText_LastBall = "texts/last-ball";
        public const string GameText_Minecart = "texts/minecart";
        public const string GameText_PurplePeg = "texts/purple-peg";
        public const string GameText_Score = "texts/score";
        public const string GameText_SecretPeg = "texts/secret-peg";
        public const string GameText_TotalMiss = "texts/total-miss";
        public const string GameText_YourTurn = "texts/your-turn";
        public const string GlassArmorShatter = "effects/glass-armor-shatter";
        public const string GreenPegPulseAdd = "effects/green-peg-pulse-add";
        public const string GreenPegPulseRemove = "effects/green-peg-pulse-remove";
        public const string ObjectiveComplete = "effects/objective-complete";
        public const string OrangeAttack = "effects/orange-attack";
        public const string PegDropEffect = "effects/peg-drop-effect";
        public const string PegFlame = "effects/peg-flame";
        public const string PegFlower = "effects/peg-flower";
        public const string PegPollen = "effects/peg-pollen";
        public const string PurplePegPulse = "effects/purple-peg-pulse";
        public const string RedPegPulse = "effects/red-peg-pulse";
        public const string ScorchMark = "effects/scorch-mark";
        public const string SlimeHit = "effects/slime-hit";
        public const string SludgeHit = "effects/sludge-hit";
        public const string SpiderWeb = "effects/net-on-peg";
        public const string WebHit = "effects/web-hit";
        public const string ZonkleTwomp = "effects/zonkle-twomp";
    }

    public override void OnCreate()
    {
        foreach ((string type, int size) in initialSizes) SetPoolSize(type, size);
    }

    public Node GetObject(string type, Vector3 position, Quaternion rotation) => Pool(type).GetObject(position, rotation);

    public void PutObject(string type, Node poolObject) => Pool(type).PutObject(poolObject);

    /// <summary>Sees to it that there are at least so many copies.</summary>
    public void SetPoolSize(string type, int newSize) => Pool(type).Grow(newSize);

    private ObjectPool Pool(string type)
    {
        if (_pools.TryGetValue(type, out ObjectPool? pool)) return pool;
        return _pools[type] = new ObjectPool(Host.Content.GetTemplate(type), Managers.objectRegistry.levelObjects);
    }
}
