using Zonkle.Engine.Logging;
using Zonkle.Game.Board;
using Zonkle.Game.Board.Pegs;

namespace Zonkle.Game.Tests.Board;

/// <summary>A level file of a test on the shared board, played without a window.</summary>
public sealed class TestLevel : IDisposable
{
    private const string SceneName = "level001";

    public TestLevel(string level, Action<TestGame>? prepare = null)
    {
        Game = new TestGame(("empty", "[]"));
        Game.Write($"scenes/{SceneName}.json", level);
        prepare?.Invoke(Game);
        Load();
    }

    public TestGame Game { get; }

    public PegManager Manager => Managers.pegManager;

    public IReadOnlyList<Peg> Pegs => Manager.allPegsAndBricks;

    public void Load()
    {
        Game.Load(SceneName);
        Game.Run(0.1f);
        // The banner and the cover take their time.
        for (int i = 0; i < 240 && Managers.boardManager.state is BoardManager.State.ObjectiveBanner or BoardManager.State.RevealBoard; i++) Game.Run(1f / 60f);
        Managers.objectRegistry.primaryShooter.rotationPoint.LocalAngle = 0f;
    }

    /// <summary>A peg by its name in the level file, like "ring/3".</summary>
    public Peg Peg(string name) => Managers.objectRegistry.levelObjects.Find(name)!.Require<Peg>();

    /// <summary>The colours of all pegs, in the order of the file.</summary>
    public string Colors() => string.Concat(Managers.objectRegistry.levelObjects.GetAllBelow<Peg>().Select(peg => peg.type.ToString()[0]));

    public int Count(Peg.Type type) => Pegs.Count(peg => peg.type == type);

    public bool Warned(string text) => Game.Written.Any(entry => entry.Kind == LogKind.Warning && entry.Text == text);

    public void NextShot()
    {
        Managers.boardManager.SetState(BoardManager.State.ShotInProgress);
        Managers.boardManager.SetState(BoardManager.State.ReadyToShoot);
    }

    public void Dispose() => Game.Dispose();
}
