/*
 * Checks that a ValueFile merges values set while its file was locked with those the file already
 * held, once it can be read again.
 */
using Zonkle.Engine.Files;

namespace Zonkle.Engine.Tests.Files;

public sealed class ValueFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("zonkle-test-").FullName;

    private string FilePath => Path.Combine(_folder, "values.json");

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void What_a_locked_file_holds_outlives_what_is_set_meanwhile()
    {
        var before = new ValueFile(FilePath);
        before.Set("kept", "old");
        before.Set("changed", "old");

        var values = new ValueFile(FilePath);
        // FileShare.None keeps others from opening the file until the block ends. This is the
        // first time that values needs its content, so "kept" yields the fallback, and "changed"
        // can live in memory only.
        using (new FileStream(FilePath, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.Equal("none", values.GetText("kept", "none"));
            values.Set("changed", "new");
            Assert.Equal("new", values.GetText("changed"));
        }
        values.Set("added", "3");
        Assert.Equal(("old", "new", "3"), (values.GetText("kept"), values.GetText("changed"), values.GetText("added")));
        // A fresh instance has only the disk to read from, which proves that the value set under
        // the lock was written later.
        Assert.Equal("new", new ValueFile(FilePath).GetText("changed"));
    }
}
