using System.Numerics;
using Zonkle.Engine.Input;

namespace Zonkle.Engine.Tests.Input;

public sealed class InputStateTests : IDisposable
{
    private readonly TestContent content = new();
    private readonly InputState input;

    public InputStateTests() => input = content.Host.Service<InputState>();

    public void Dispose() => content.Dispose();

    [Fact]
    public void A_touch_shorter_than_a_frame_is_seen_going_down_and_lifting()
    {
        input.SetPointer(0, new Vector2(5, 5), true);
        input.SetPointer(0, new Vector2(6, 5), false);

        content.Host.RunFrame(1f / 60f);
        Assert.Equal(PointerPhase.Began, input.ActivePointers[0].Phase);
        content.Host.RunFrame(1f / 60f);
        Assert.Equal(PointerPhase.Ended, input.ActivePointers[0].Phase);
        Assert.Equal(new Vector2(1, 0), input.ActivePointers[0].Delta);
        content.Host.RunFrame(1f / 60f);
        Assert.Equal(0, input.TouchCount);
    }

    [Fact]
    public void Pointers_keep_the_order_in_which_they_touched()
    {
        input.SetPointer(0, Vector2.Zero, false);
        input.SetPointer(3, new Vector2(1, 1), true);
        content.Host.RunFrame(1f / 60f);
        input.SetPointer(0, new Vector2(2, 2), true);
        input.SetPointer(3, new Vector2(4, 1), true);
        content.Host.RunFrame(1f / 60f);

        Assert.Equal([3, 0], input.ActivePointers.Select(p => p.Id));
        Assert.Equal(PointerPhase.Moved, input.ActivePointers[0].Phase);
        Assert.Equal(new Vector2(1, 1), input.ActivePointers[0].PreviousPosition);
    }

    [Fact]
    public void The_back_key_speaks_once_a_frame()
    {
        int times = 0;
        input.BackPressed += () => times++;
        input.PressBack();
        input.PressBack();
        content.Run(0.1f);
        Assert.Equal(1, times);
    }
}
