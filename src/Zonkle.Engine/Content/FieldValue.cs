/*
 * Converts one JSON value to the .NET type that a field asks for. As chooses the conversion by
 * type; lists and tables make a new FieldValue for each item and so come back to As, while records
 * go through FieldReader.SetAll. References to nodes, components and methods are looked up in the
 * scope of the context, so the tree must stand, with its ids and components, before such fields
 * are read. A value that doesn't fit ends in Expected, which names the file, the place and the
 * JSON that was found.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using Zonkle.Engine.Graphics;
using Zonkle.Engine.Scenes;

namespace Zonkle.Engine.Content;

/// <summary>Whose field is being read, and which ids its references can name.</summary>
internal readonly record struct FieldContext(EngineHost Host, ReferenceScope Scope, Component? Component);

/// <summary>One value in a content file. It becomes what the type of its field asks for, or is refused, naming its place.</summary>
internal sealed class FieldValue(JsonNode? json, FieldContext context, string place)
{
    public T As<T>() where T : notnull => (T)As(typeof(T))!;

    public object? As(Type type)
    {
        // The nullable wrapper comes off first, so a float? refuses null just as a float does; to
        // leave such a field unset, a file omits it. Reference types take null.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (json is null) return type.IsValueType ? throw Expected("a value, not null") : null;
        try
        {
            if (type == typeof(string)) return Text();
            if (type == typeof(bool)) return json.GetValue<bool>();
            if (type == typeof(int)) return json.GetValue<int>();
            if (type == typeof(long)) return json.GetValue<long>();
            if (type == typeof(float)) return Number();
            if (type == typeof(double)) return json.GetValue<double>();
            if (type.IsEnum) return Choice(type);
            if (type == typeof(Vector2)) return new Vector2(Numbers(2));
            // Two numbers are enough for a place in the plane: [3, 4] becomes (3, 4, 0).
            if (type == typeof(Vector3)) return json is JsonArray { Count: 2 } ? new Vector3(new Vector2(Numbers(2)), 0f) : new Vector3(Numbers(3));
            if (type == typeof(Color)) return Color.TryParse(Text(), out Color color) ? color : throw Expected("a colour like \"#RRGGBB\" or \"#RRGGBBAA\"");

            if (type == typeof(Template)) return FindTemplate(Text());
            if (type == typeof(Node)) return FindNode(Text());
            if (type == typeof(MethodBinding)) return FindMethod(Text());
            if (type.IsAssignableTo(typeof(Component))) return FindComponent(Text(), type);

            if (type.IsArray) return Items(type.GetElementType()!);
            Type? collection = type.IsGenericType ? type.GetGenericTypeDefinition() : null;
            if (collection == typeof(List<>) || collection == typeof(IReadOnlyList<>)) return ItemList(type.GetGenericArguments()[0]);
            // Tables must be caught before records: both are JSON objects, but a table's names are
            // keys and not members of the type.
            if (collection == typeof(Dictionary<,>)) return Table(type);
            if (json is JsonObject fields) return Record(type, fields);
        }
        catch (Exception exception) when (exception is InvalidOperationException or FormatException or OverflowException or MissingMethodException)
        {
            // These are what GetValue throws for the wrong kind or size of number, and Activator
            // for a type without a parameterless constructor. A ContentException from a nested
            // value isn't among them, so it passes through with its more exact place.
            throw Expected(type.Name);
        }
        throw Expected(type.Name);
    }

    private ContentException Expected(string wanted) => new(context.Scope.File.Path, place, $"expected {wanted}, found {json?.ToJsonString() ?? "null"}.");

    // Single values

    private string Text() => json is JsonValue value && value.TryGetValue(out string? text) ? text : throw Expected("a text");

    private float Number()
    {
        // Parsing the JSON text works the same for a number read from a file and for an int or
        // double that a preparation step put into the tree.
        float number = json!.GetValueKind() == JsonValueKind.Number
            ? float.Parse(json.ToJsonString(), CultureInfo.InvariantCulture)
            : throw Expected("a number");
        // A number too large for a float, like 1e99, parses to infinity without an exception, so
        // it has to be refused here.
        return float.IsFinite(number) ? number : throw Expected("a finite number");
    }

    private float[] Numbers(int count)
    {
        // The count must match exactly. Items keep the place of the whole list, without an index.
        if (json is not JsonArray array || array.Count != count) throw Expected($"a list of {count} numbers");
        return [.. array.Select(item => new FieldValue(item, context, place).As<float>())];
    }

    /// <summary>A name that the code knows, or a number of content's own where the type allows some.</summary>
    private object Choice(Type type)
    {
        // The range on the enum type itself opens it to numbers that have no name. A number
        // outside the range, or for an enum without one, falls through to Text, which refuses it.
        if (json!.GetValueKind() == JsonValueKind.Number && type.GetCustomAttribute<WithinAttribute>() is { } own)
        {
            int number = json.GetValue<int>();
            if (number >= own.Min && number <= own.Max) return Enum.ToObject(type, number);
        }
        // TryParse alone would accept too much: for Voice.Hold, "Named, All" parses to 3, which
        // IsDefined refuses because no single name has that value. Upper and lower case must
        // match.
        return Enum.TryParse(type, Text(), out object? known) && Enum.IsDefined(type, known) ? known : throw Expected($"one of {string.Join(", ", Enum.GetNames(type))}");
    }

    // Values that hold others

    private Array Items(Type type)
    {
        JsonArray source = json as JsonArray ?? throw Expected("a list");
        var items = Array.CreateInstance(type, source.Count);
        // The index joins the place, so an error in the third item names "[2]".
        for (int i = 0; i < source.Count; i++) items.SetValue(new FieldValue(source[i], context, $"{place}[{i}]").As(type), i);
        return items;
    }

    private IList ItemList(Type type)
    {
        // A List also serves a field declared as IReadOnlyList. The items are read as an array
        // first, so both kinds of list give the same errors.
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(type))!;
        foreach (object? item in Items(type)) list.Add(item);
        return list;
    }

    private IDictionary Table(Type type)
    {
        // The JSON names go in as keys unchanged, so the key type of the field has to accept a
        // string.
        var table = (IDictionary)Activator.CreateInstance(type)!;
        foreach ((string name, JsonNode? item) in json as JsonObject ?? throw Expected("a table { ... }"))
            table[name] = new FieldValue(item, context, $"{place}.{name}").As(type.GetGenericArguments()[1]);
        return table;
    }

    private object Record(Type type, JsonObject fields)
    {
        // Defaults from the type's own initializers stay for fields that the JSON omits. Held as
        // an object, a struct stays in one box, so that SetAll writes to the copy that is
        // returned.
        object record = Activator.CreateInstance(type)!;
        FieldReader.SetAll(record, fields, context);
        return record;
    }

    // References

    private Template FindTemplate(string name) =>
        context.Host.Content.HasTemplate(name) ? context.Host.Content.GetTemplate(name) : throw Expected("the name of a template");

    /// <summary>"#id", "#id/Child/Grandchild" or "." for the node itself; "./Child" starts there, and "#" is the top of the file.</summary>
    private Node FindNode(string reference)
    {
        // Only the first slash divides: "#id/Child/Grandchild" gives the head "#id" and leaves
        // "Child/Grandchild" for Find. For a settings record there is no component, so "." finds
        // nothing and is refused.
        int slash = reference.IndexOf('/');
        string head = slash < 0 ? reference : reference[..slash];
        Node? node = head switch
        {
            "." => context.Component?.Node,
            "#" => context.Scope.Top,
            ['#', ..] => context.Scope.Ids.GetValueOrDefault(head[1..]),
            _ => null,
        };
        if (node is not null && slash >= 0) node = node.Find(reference[(slash + 1)..]);
        return node ?? throw Expected("a reference to a node of this file, like \"#id\" or \"#id/Child\"");
    }

    private Component FindComponent(string reference, Type type)
    {
        // The first component that fits is taken, and derived types fit too.
        foreach (Component component in FindNode(reference).Components)
            if (component.GetType().IsAssignableTo(type)) return component;
        throw Expected($"a node with a {type.Name}");
    }

    private MethodBinding FindMethod(string reference)
    {
        // The colon divides first, so dots in the node part do no harm: ".:Button.Press" gives the
        // node "." and the method Press of Button.
        if (reference.Split(':') is [var node, var name] && name.Split('.') is [var componentName, var methodName])
        {
            foreach (Component component in FindNode(node).Components)
            {
                // The class name must match exactly; a base class doesn't count. If this component
                // has no fitting method, the search goes on to the next one.
                if (component.GetType().Name != componentName) continue;
                MethodInfo? method = component.GetType().GetMethod(methodName, Type.EmptyTypes);
                if (method is not null && method.ReturnType == typeof(void)) return new MethodBinding(component, method);
            }
        }
        throw Expected("a public method like \"#id:Component.Method\"");
    }
}
