using System.Numerics;
using System.Reflection;
using System.Text.Json.Nodes;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Content;

/// <summary>
/// Reads scenes and templates. A file holds nodes; a node names its template, its place and its components with the
/// fields that differ. Unknown fields, dead references and impossible numbers are refused, naming file and field.
/// </summary>
public sealed class ContentLibrary
{
    private readonly EngineHost _host;
    private readonly Dictionary<string, Template> _templates = [];
    private readonly Dictionary<string, Type> _componentTypes = [];
    private readonly Dictionary<string, object> _records = [];

    internal ContentLibrary(EngineHost host, string folder)
    {
        _host = host;
        Folder = folder;
        RegisterComponents(typeof(Component).Assembly);
    }

    /// <summary>Where the content lies.</summary>
    public string Folder { get; }

    /// <summary>
    /// Steps that rewrite a scene's JSON before it is built, in order; so that a level can be a short file that
    /// a person reads, and its pegs are laid out here.
    /// </summary>
    public List<Action<ContentFile>> Preparations { get; } = [];

    /// <summary>
    /// JSON of scenes that were added after the installation, by name. A scene of that name in the folder comes first.
    /// </summary>
    public Dictionary<string, string> AddedScenes { get; } = [];

    /// <summary>Makes the components of an assembly known to content files by their class names.</summary>
    public void RegisterComponents(Assembly assembly)
    {
        foreach (Type type in assembly.GetTypes())
        {
            if (type.IsAbstract || !type.IsAssignableTo(typeof(Component))) continue;
            if (!_componentTypes.TryAdd(type.Name, type) && _componentTypes[type.Name] != type)
                throw new InvalidOperationException($"Two components are named {type.Name}: content files could not tell them apart.");
        }
    }

    /// <summary>Reads a text file below the content folder, or null when there is none.</summary>
    public string? ReadText(string relativePath)
    {
        string path = Path.Combine(Folder, relativePath);
        return File.Exists(path) ? File.ReadAllText(path) : null;
    }

    /// <summary>A file that is a settings record instead of a tree of nodes, read once and with the same strictness.</summary>
    public T ReadRecord<T>(string relativePath) where T : class
    {
        if (_records.TryGetValue(relativePath, out object? known)) return (T)known;
        string path = Path.Combine(Folder, relativePath);
        if (!File.Exists(path)) throw new FileNotFoundException($"There is no content file '{relativePath}': expected {path}.");
        ContentFile file = ContentFile.Read(relativePath, path);
        T record = new FieldValue(file.Json, new FieldContext(_host, new ReferenceScope(file), null), typeof(T).Name).As<T>();
        _records[relativePath] = record;
        return record;
    }

    public bool HasScene(string name) => ScenePath(name) is not null || AddedScenes.ContainsKey(name);

    public bool HasTemplate(string name) => _templates.ContainsKey(name) || File.Exists(TemplatePath(name));

    /// <summary>The template of a name, like "pegs/peg" for templates/pegs/peg.json.</summary>
    public Template GetTemplate(string name)
    {
        if (_templates.TryGetValue(name, out Template? template)) return template;
        string path = TemplatePath(name);
        if (!File.Exists(path)) throw new FileNotFoundException($"There is no template '{name}': expected {path}.");
        return _templates[name] = new Template(this, ContentFile.Read(name, path));
    }

    /// <summary>All templates of a folder, by name: a new one is found without being listed anywhere.</summary>
    public IEnumerable<Template> GetTemplates(string folder)
    {
        string path = Path.Combine(Folder, "templates", folder);
        if (!Directory.Exists(path)) return [];
        return Directory.GetFiles(path, "*.json").Order(StringComparer.Ordinal).Select(file => GetTemplate($"{folder}/{Path.GetFileNameWithoutExtension(file)}"));
    }

    /// <summary>Reads and prepares a scene from scenes/ or levels/.</summary>
    public SceneFile ReadScene(string name)
    {
        ContentFile file = ScenePath(name) is { } path ? ContentFile.Read(name, path)
            : AddedScenes.TryGetValue(name, out string? added) ? ContentFile.Parse(name, $"added scene {name}", added)
            : throw new FileNotFoundException($"There is no scene or level '{name}' in '{Folder}'.");
        foreach (Action<ContentFile> prepare in Preparations) prepare(file);
        return new SceneFile(file);
    }

    internal void BuildScene(SceneFile scene, Node root)
    {
        var builder = new NodeBuilder(_host, _componentTypes);
        if (scene.File.Json["objects"] is not JsonArray objects)
            throw new ContentException(scene.File.Path, "top", "a scene needs a list \"objects\".");
        builder.BuildAll(scene.File, objects, root);
        root.SwitchOnChildren();
    }

    internal Node Instantiate(Template template, Node? parent, Vector3? position, bool active, Action<Node>? setUp)
    {
        var builder = new NodeBuilder(_host, _componentTypes);
        Node node = builder.BuildTemplate(template, parent ?? _host.Scenes.Root);
        builder.SetFields();
        if (position is { } place) node.Position = place;
        if (!active) node.SetInitiallyActive(false);
        setUp?.Invoke(node);
        node.RefreshActivity();
        return node;
    }

    private string TemplatePath(string name) => Path.Combine(Folder, "templates", name + ".json");

    private string? ScenePath(string name)
    {
        foreach (string folder in (ReadOnlySpan<string>)["scenes", "levels"])
        {
            string path = Path.Combine(Folder, folder, name + ".json");
            if (File.Exists(path)) return path;
        }
        return null;
    }
}
