/*
 * Checks that a service which creates another of an earlier stage, in the middle of a frame, is
 * not itself run twice in that frame.
 */
namespace Zonkle.Engine.Tests;

public sealed class ServiceTests : IDisposable
{
    private readonly TestContent _content = new();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_service_runs_once_a_frame_even_when_it_makes_an_earlier_one()
    {
        Maker maker = _content.Host.Service<Maker>();
        _content.Host.RunFrame(0.02f);
        Assert.Equal(1, maker.Runs);
        _content.Host.RunFrame(0.02f);
        Assert.Equal(2, maker.Runs);
        // Made came into being during the first frame after its stage had passed, so it ran in the
        // second one only.
        Assert.Equal(1, _content.Host.Service<Made>().Runs);
    }

    private abstract class Counting(FrameStage stage) : IFrameService
    {
        /// <summary>
        /// Set by Attach, so it can be used in RunFrame but not in a constructor.
        /// </summary>
        protected EngineHost Host { get; private set; } = null!;

        public int Runs { get; private set; }

        public FrameStage Stage => stage;

        public void Attach(EngineHost host) => Host = host;

        public virtual void RunFrame() => Runs++;
    }

    private sealed class Made() : Counting(FrameStage.Input);

    private sealed class Maker() : Counting(FrameStage.Tweens)
    {
        public override void RunFrame()
        {
            base.RunFrame();
            Host.Service<Made>();
        }
    }
}
