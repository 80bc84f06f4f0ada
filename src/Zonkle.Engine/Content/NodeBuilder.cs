/*
 * Turns the JSON of scenes and templates into a tree of nodes with components. Build makes a node,
 * or a copy of its template, and Apply lays the node's own JSON over it, going on into overrides
 * and children. Component fields are only collected in the pending list meanwhile; SetFields
 * writes them once the tree stands. BuildAll calls it itself, but after BuildTemplate the caller
 * must do so. Each file or template copy has its own ReferenceScope, which travels with its
 * pending fields.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Content;

/// <summary>The ids that references of one file, or one copy of a template, can name.</summary>
internal sealed class ReferenceScope(ContentFile file)
{
    public ContentFile File { get; } = file;

    /// <summary>
    /// Null until the top node is built. For a scene it is the parent that its objects are put
    /// under.
    /// </summary>
    public Node Top { get; set; } = null!;

    /// <summary>
    /// Two copies of one template don't collide, since each has its own table.
    /// </summary>
    public Dictionary<string, Node> Ids { get; } = [];
}

/// <summary>
/// Builds nodes from JSON: first the whole tree with its components, then all fields, so that references may point
/// anywhere. Nothing runs before the caller switches the finished tree on.
/// </summary>
internal sealed class NodeBuilder(EngineHost host, Dictionary<string, Type> componentTypes)
{
    private static readonly HashSet<string> NodeFields =
    [
        "id", "name", "tag", "layer", "active", "template", "position", "rotation", "scale", "components", "children", "overrides",
    ];

    /// <summary>
    /// The order decides which value wins: if a template sets a field to 1 and the node using it
    /// sets 2, the template's entry comes first and the field ends as 2.
    /// </summary>
    private readonly List<(Component Component, JsonObject Fields, ReferenceScope Scope)> _pending = [];

    public void BuildAll(ContentFile file, JsonArray objects, Node parent)
    {
        var scope = new ReferenceScope(file) { Top = parent };
        foreach (JsonNode? json in objects) Build(AsObject(json, scope, "objects"), scope, parent);
        SetFields();
    }

    public Node BuildTemplate(Template template, Node parent)
    {
        var scope = new ReferenceScope(template.File);
        Node node = Build(template.File.Json, scope, parent);
        // This can wait until after Build because "#" is only looked up when fields are set.
        scope.Top = node;
        // One template may build on another: the outer one is named last.
        node.Template = template;
        return node;
    }

    /// <summary>Sets every field that the files name; templates first, then what uses them.</summary>
    public void SetFields()
    {
        foreach ((Component component, JsonObject fields, ReferenceScope scope) in _pending)
            FieldReader.SetAll(component, fields, new FieldContext(host, scope, component));
        // Emptied, so that a second call doesn't write the same fields again.
        _pending.Clear();
    }

    private Node Build(JsonObject json, ReferenceScope scope, Node parent)
    {
        Node node;
        // A template's own JSON may name a template too; then BuildTemplate and Build call each
        // other down to the innermost one, and each outer JSON is applied over the result.
        if (json["template"] is { } template)
        {
            string name = Text(template, scope, "template");
            if (!host.Content.HasTemplate(name)) throw new ContentException(scope.File.Path, "template", $"there is no template '{name}'.");
            node = BuildTemplate(host.Content.GetTemplate(name), parent);
        }
        else
        {
            node = new Node(host, "Node");
            node.AttachTo(parent);
        }
        Apply(json, scope, node);
        return node;
    }

    private void Apply(JsonObject json, ReferenceScope scope, Node node)
    {
        // All names are checked before this JSON changes the node. Names that begin with "$" are
        // let through and not read.
        foreach ((string field, _) in json)
            if (!NodeFields.Contains(field) && !field.StartsWith('$'))
                throw new ContentException(scope.File.Path, Place(json, node), $"unknown field \"{field}\".");

        if (json["name"] is { } name) node.Name = Text(name, scope, "name");
        if (json["id"] is { } id)
        {
            string key = Text(id, scope, "id");
            if (!scope.Ids.TryAdd(key, node)) throw new ContentException(scope.File.Path, key, "two nodes have this id.");
            // The id serves as the name only for a plain node; a copy of a template keeps the name
            // that the template gave it.
            if (json["name"] is null && json["template"] is null) node.Name = key;
        }
        if (json["tag"] is { } tag) node.Tag = Text(tag, scope, "tag");

        var context = new FieldContext(host, scope, null);
        // Taken after name and id were applied, so that errors below show the final name.
        string place = node.Name;
        if (json["layer"] is { } layer) node.Layer = Read<int>(layer, "layer");
        if (json["active"] is { } active) node.SetInitiallyActive(Read<bool>(active, "active"));
        if (json["position"] is { } position) node.LocalPosition = Read<Vector3>(position, "position");
        // A single number turns the node around z alone: 90 becomes (0, 0, 90).
        if (json["rotation"] is { } rotation)
            node.LocalEuler = rotation is JsonArray ? Read<Vector3>(rotation, "rotation") : new Vector3(0f, 0f, Read<float>(rotation, "rotation"));
        if (json["scale"] is { } scale)
        {
            // One number scales all three axes: 2 becomes (2, 2, 2). A list of two is read with z
            // as 0, which would flatten the node, so z is set to 1.
            Vector3 factors = scale is JsonArray ? Read<Vector3>(scale, "scale") : new Vector3(Read<float>(scale, "scale"));
            node.LocalScale = scale is JsonArray { Count: 2 } ? factors with { Z = 1f } : factors;
        }

        if (json["components"] is { } components)
        {
            // The component is created now, so that references can find it, but its fields wait.
            // With null instead of fields it is still added and keeps its defaults.
            foreach ((string type, JsonNode? fields) in AsObject(components, scope, place + ".components"))
                _pending.Add((FindOrAdd(node, type, scope), fields is null ? [] : AsObject(fields, scope, $"{place}.{type}"), scope));
        }
        if (json["overrides"] is { } overrides)
        {
            // Overrides run before this JSON's own children are built, so their paths reach what
            // the template brought. They use the scope of the file that writes them: an id or
            // reference in an override belongs to that file, not to the template.
            foreach ((string path, JsonNode? changes) in AsObject(overrides, scope, place + ".overrides"))
            {
                Node target = node.Find(path) ?? throw new ContentException(scope.File.Path, place + ".overrides", $"there is no '{path}' below '{node.Name}'.");
                Apply(AsObject(changes, scope, path), scope, target);
            }
        }
        if (json["children"] is { } children)
        {
            foreach (JsonNode? child in children as JsonArray ?? throw new ContentException(scope.File.Path, place + ".children", "expected a list."))
                Build(AsObject(child, scope, place + ".children"), scope, node);
        }

        T Read<T>(JsonNode value, string field) where T : notnull => new FieldValue(value, context, $"{place}.{field}").As<T>();
    }

    /// <summary>The component of that type that the template brought, or a new one; "Type#2" means the second.</summary>
    private Component FindOrAdd(Node node, string key, ReferenceScope scope)
    {
        int mark = key.IndexOf('#');
        string typeName = mark < 0 ? key : key[..mark];
        int number = 1;
        if (!componentTypes.TryGetValue(typeName, out Type? type) || (mark >= 0 && !int.TryParse(key.AsSpan(mark + 1), out number)))
            throw new ContentException(scope.File.Path, node.Name, $"there is no component '{key}'.");
        // Only the exact type counts, and the number drops by one at each match. For "Type#2" the
        // first match leaves 1 and the second leaves 0 and is returned; with just one there, a new
        // component is attached.
        foreach (Component existing in node.Components)
            if (existing.GetType() == type && --number == 0) return existing;
        var component = (Component)Activator.CreateInstance(type)!;
        node.Attach(component);
        return component;
    }

    /// <summary>
    /// Used before id and name are checked, so it takes them as any kind of JSON rather than
    /// failing on a wrong one.
    /// </summary>
    private static string Place(JsonObject json, Node node) => json["id"]?.ToString() ?? json["name"]?.ToString() ?? node.Name;

    /// <summary>
    /// A JSON null arrives as a null reference and is refused like any other value that isn't an
    /// object.
    /// </summary>
    private static JsonObject AsObject(JsonNode? json, ReferenceScope scope, string place) =>
        json as JsonObject ?? throw new ContentException(scope.File.Path, place, "expected an object { ... }.");

    private static string Text(JsonNode json, ReferenceScope scope, string place) =>
        json is JsonValue value && value.TryGetValue(out string? text) ? text : throw new ContentException(scope.File.Path, place, "expected a text.");
}
