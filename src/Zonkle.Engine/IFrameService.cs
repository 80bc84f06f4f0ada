namespace Zonkle.Engine;

/// <summary>Where in a frame a service runs.</summary>
public enum FrameStage { Input, Tweens, Effects, Layout, Draw }

/// <summary>A part of the engine that works once a frame, such as tweens, gestures or drawing.</summary>
public interface IFrameService
{
    FrameStage Stage { get; }

    void Attach(EngineHost host);

    void RunFrame();
}
