using Zonkle.Game.Board.Balls;

namespace Zonkle.Game.Board.Cannon;

/// <summary>Several balls that are loaded at once. The first of them is also the cannon's <see cref="Shooter.nextBall"/>.</summary>
public interface ICannonLoad
{
    IReadOnlyList<Ball> balls { get; }

    /// <summary>Sends them off. The cannon has let go of the load by then.</summary>
    void Launch(Vector3 direction);

    /// <summary>Shows where they will fly; the cannon simulates nothing meanwhile.</summary>
    void DrawGuide(GuideRenderer guide);

    /// <summary>Takes them out without a shot.</summary>
    void Unload();
}
