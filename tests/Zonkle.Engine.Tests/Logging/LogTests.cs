/*
 * Checks that a log line still reaches the listeners of Log.Written when writing to Log.Output
 * fails.
 */
using System.IO.Pipes;
using Zonkle.Engine.Logging;

namespace Zonkle.Engine.Tests.Logging;

public sealed class LogTests
{
    [Fact]
    public void The_game_goes_on_when_its_terminal_is_closed()
    {
        TextWriter usual = Log.Output;
        using var terminal = new AnonymousPipeServerStream();
        // With the reading end closed, a write to the pipe fails, and AutoFlush makes that happen
        // inside the Warning call itself.
        terminal.DisposeLocalCopyOfClientHandle();
        string? heard = null;
        Log.Written += entry => heard = entry.Text;
        Log.Output = new StreamWriter(terminal) { AutoFlush = true };
        try
        {
            Log.Warning("A line for nobody");
        }
        finally
        {
            Log.Output = usual;
        }
        Assert.Equal("A line for nobody", heard);
    }
}
