/*
 * Checks how answers from the library's threads are brought to the game's thread. Each callback
 * has a key with data behind it, and what is queued under that key waits for the next frame. One
 * test queues a failing, a cancelled and a good callback from another thread, then runs two
 * frames.
 */
using Zonkle.Services.SdkBridge;

namespace Zonkle.Services.Tests.SdkBridge;

public sealed class CallbackHelperTests
{
    [Fact]
    public void Answers_run_in_order_in_the_next_frame_and_one_that_fails_takes_none_with_it()
    {
        using var services = new TestServices();
        TavrinBridge_CallbackHelper helper = TavrinBridge_CallbackHelper.Get();
        var heard = new List<string>();
        nint first = helper.MakeCallbackData("first"), second = helper.MakeCallbackData("second"), third = helper.MakeCallbackData("third");
        // The library answers on threads of its own.
        var thread = new Thread(() =>
        {
            helper.RunOnMainThread(first, () => throw new InvalidOperationException("A listener without its label."));
            helper.RunOnMainThread(second, () => heard.Add("never"));
            helper.RunOnMainThread(third, () =>
            {
                heard.Add(helper.GetData<string>(third));
                // Queued while a frame is working off its callbacks, this one must wait for the
                // next frame.
                helper.RunOnMainThread(helper.MakeCallbackData("later"), () => heard.Add("later"));
            });
            // Comes after the callback was queued and must still stop it.
            helper.InvalidateCallback(second);
            // Disposal waits its turn behind the callback, which can therefore still read its
            // data. Asking for it twice must be harmless.
            helper.DisposeCallbackOnMainThread(third);
            helper.DisposeCallbackOnMainThread(third);
        });
        thread.Start();
        thread.Join();
        // The thread has ended by now, so an empty list shows that it ran none of the callbacks
        // itself.
        Assert.Empty(heard);
        services.Run(1f / 60f);
        Assert.Equal(["third"], heard);
        Assert.Throws<ArgumentException>(() => helper.GetData<string>(third));
        services.Run(1f / 60f);
        Assert.Equal(["third", "later"], heard);
    }
}
