using Zonkle.Engine.Files;

namespace Zonkle.Services.Local;

/// <summary>Stores of texts by name, which outlast the run: a file each in the data folder.</summary>
public static partial class LocalSdk
{
    private static readonly PerHost<Dictionary<string, ValueFile>> ValueFiles = new(_ => []);

    private sealed class ValueStore(string kind, string identifier, int storage)
    {
        private static readonly string[] Kinds = ["document", "cache", "temp"];

        /// <summary>Whoever opens the same store sees the same values.</summary>
        private readonly ValueFile _file = Open($"{Kinds[storage]}Storage{kind}{Uri.EscapeDataString(identifier)}.json");

        public string Identifier => identifier;
        public int Storage => storage;

        public static ValueStore GetAppPersistence(int storage) => new("", "", storage);

        public static ValueStore GetPersistence(string identifier, int storage) => new("-", identifier, storage);

        public static ValueStore GetPersistenceForTavrinComponent(string component, int storage) => new("+", component, storage);

        /// <summary>Policy 2 keeps what the target has; the others let the source win.</summary>
        public static void MigratePersistence(string source, int storage, string target, int mergePolicy)
        {
            ValueFile from = GetPersistence(source, storage)._file, to = GetPersistence(target, storage)._file;
            if (from == to) return;
            foreach (string key in from.Keys)
                if (mergePolicy != 2 || !to.Has(key)) to.Set(key, from.GetText(key));
            from.DeleteAll();
        }

        /// <summary>Empties these stores, not the player's saves. The program goes on: that it should end is only noted.</summary>
        public static void WipeAllDataAndForceTerminate()
        {
            foreach (string path in Kinds.SelectMany(static kind => Directory.GetFiles(EngineHost.Current.Data.Path, kind + "Storage*.json")))
                Open(Path.GetFileName(path)).DeleteAll();
            new LocalService("values").Note("everything is wiped, the program may end");
        }

        public void SetValue(string key, string? value) => _file.Set(key, value ?? "");

        public string? GetStringValue(string key) => _file.Has(key) ? _file.GetText(key) : null;

        public void AddEntries(Dictionary<string, string?> entries)
        {
            foreach ((string key, string? value) in entries) SetValue(key, value);
        }

        public void Clean() => _file.DeleteAll();

        private static ValueFile Open(string name)
        {
            if (!ValueFiles.Value.TryGetValue(name, out ValueFile? file)) ValueFiles.Value[name] = file = new ValueFile(EngineHost.Current.Data.PathOf(name));
            return file;
        }
    }
}
