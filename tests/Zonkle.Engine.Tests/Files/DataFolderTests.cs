/*
 * Checks what the engine keeps on disk between runs: replaced files, the device id, stored values
 * and protected entries. A restart is played by building a second object over the same folder or
 * path, so that what it returns can't come from the first one's memory.
 */
using Zonkle.Engine.Files;

namespace Zonkle.Engine.Tests.Files;

public sealed class DataFolderTests : IDisposable
{
    private readonly TestContent _content = new();

    private DataFolder Data => _content.Host.Data;

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_written_file_replaces_the_old_one_which_stays_as_backup()
    {
        string path = Data.PathOf("deep/save.json");
        SafeFile.Write(path, "first");
        SafeFile.Write(path, "second");
        Assert.Equal("second", File.ReadAllText(path));
        Assert.Equal("first", File.ReadAllText(SafeFile.BackupOf(path)));
        // Just the file and its backup may be left, so a temporary file that stays behind fails
        // the test.
        Assert.Equal(2, Directory.GetFiles(Path.GetDirectoryName(path)!).Length);
    }

    [Fact]
    public void The_device_keeps_its_id_through_restarts()
    {
        // The id has to be read once before the second host starts, or there would be nothing to
        // compare it with.
        string id = Data.DeviceId;
        var next = new EngineHost(_content.Host.Settings);
        Assert.Equal(id, next.Data.DeviceId);
    }

    [Fact]
    public void The_program_runs_where_nothing_can_be_written()
    {
        // A directory takes up this name, so no file can be created under it; an id of full length
        // must come all the same.
        string blocked = Path.Combine(Data.Path, "device.id.new");
        Directory.CreateDirectory(blocked);
        Assert.Equal(32, Data.DeviceId.Length);

        // No directory can be made beneath a plain file, so the host has to choose another folder,
        // which the test then deletes itself.
        File.WriteAllText(Data.PathOf("file"), "");
        var next = new EngineHost(_content.Host.Settings with { DataFolder = Data.PathOf("file/data") });
        Assert.True(Directory.Exists(next.Data.Path));
        Directory.Delete(next.Data.Path, true);
    }

    [Fact]
    public void Values_outlive_the_run_and_a_damaged_file()
    {
        string path = Data.PathOf("values.json");
        var values = new ValueFile(path);
        values.Set("flag", "True");
        values.Set("turns", "3");
        File.WriteAllText(path, "{\"flag\":");

        var next = new ValueFile(path);
        // The backup dates from before the second Set: it knows "flag" but not "turns", which
        // falls back to the given 7.
        Assert.Equal("True", next.GetText("flag", "False"));
        Assert.Equal("7", next.GetText("turns", "7"));
        next.Set("turns", "4");
        Assert.Equal("4", new ValueFile(path).GetText("turns"));
    }

    [Fact]
    public void Secrets_are_read_back_but_stand_in_no_file()
    {
        var store = new ProtectedStore(Data);
        store.Write("token", "s3cret-token");
        Assert.Equal("s3cret-token", new ProtectedStore(Data).Read("token"));
        foreach (string file in Directory.GetFiles(Data.Path, "*", SearchOption.AllDirectories))
            Assert.DoesNotContain("s3cret", File.ReadAllText(file));
        store.Write("token", null);
        Assert.Null(store.Read("token"));
        Assert.Throws<ArgumentException>(() => store.Read("../token"));
    }
}
