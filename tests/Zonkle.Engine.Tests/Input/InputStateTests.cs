/*
 * Feeds raw pointer and back key events into the host's input service and checks what game code
 * reads in the frames after. The setters may be called several times between two frames, and
 * nothing is expected of ActivePointers until RunFrame has taken the events in.
 */
using System.Numerics;
using Zonkle.Engine.Input;

namespace Zonkle.Engine.Tests.Input;

public sealed class InputStateTests : IDisposable
{
    private readonly TestContent _content = new();
    private readonly InputState _input;

    public InputStateTests() => _input = _content.Host.Service<InputState>();

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_touch_shorter_than_a_frame_is_seen_going_down_and_lifting()
    {
        _input.SetPointer(0, new Vector2(5, 5), true);
        // Down and up both arrive before the first frame, so the lift has to be held back for the
        // second one. The move from x 5 to 6 then shows as its Delta.
        _input.SetPointer(0, new Vector2(6, 5), false);

        _content.Host.RunFrame(1f / 60f);
        Assert.Equal(PointerPhase.Began, _input.ActivePointers[0].Phase);
        _content.Host.RunFrame(1f / 60f);
        Assert.Equal(PointerPhase.Ended, _input.ActivePointers[0].Phase);
        Assert.Equal(new Vector2(1, 0), _input.ActivePointers[0].Delta);
        _content.Host.RunFrame(1f / 60f);
        Assert.Equal(0, _input.TouchCount);
    }

    [Fact]
    public void Pointers_keep_the_order_in_which_they_touched()
    {
        // A pointer that is reported while up must not claim the first place. Pointer 3 touches
        // first and stays ahead of the lower id.
        _input.SetPointer(0, Vector2.Zero, false);
        _input.SetPointer(3, new Vector2(1, 1), true);
        _content.Host.RunFrame(1f / 60f);
        _input.SetPointer(0, new Vector2(2, 2), true);
        _input.SetPointer(3, new Vector2(4, 1), true);
        _content.Host.RunFrame(1f / 60f);

        Assert.Equal([3, 0], _input.ActivePointers.Select(p => p.Id));
        Assert.Equal(PointerPhase.Moved, _input.ActivePointers[0].Phase);
        Assert.Equal(new Vector2(1, 1), _input.ActivePointers[0].PreviousPosition);
    }

    [Fact]
    public void The_back_key_speaks_once_a_frame()
    {
        int times = 0;
        _input.BackPressed += () => times++;
        _input.PressBack();
        _input.PressBack();
        // Several frames go by, so the second press is not merely put off to the next one.
        _content.Run(0.1f);
        Assert.Equal(1, times);
    }
}
