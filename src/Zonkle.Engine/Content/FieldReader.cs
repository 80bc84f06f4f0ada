using System.Collections;
using System.Collections.Concurrent;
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

/// <summary>Sets the public fields and settable properties of components and settings records from JSON.</summary>
internal static class FieldReader
{
    private static readonly ConcurrentDictionary<Type, Dictionary<string, MemberInfo>> Members = [];

    public static void SetAll(object target, JsonObject fields, FieldContext context)
    {
        Type type = target.GetType();
        Dictionary<string, MemberInfo> members = MembersOf(type);
        foreach ((string name, JsonNode? json) in fields)
        {
            string place = $"{context.Component?.Node.Path}.{type.Name}.{name}";
            if (!members.TryGetValue(name, out MemberInfo? member))
                throw new ContentException(context.Scope.File.Path, place, $"{type.Name} has no field \"{name}\".");
            if (member is FieldInfo field) field.SetValue(target, Checked(member, Convert(json, field.FieldType, context, place), context, place));
            else if (member is PropertyInfo property) property.SetValue(target, Checked(member, Convert(json, property.PropertyType, context, place), context, place));
        }
    }

    public static object? Convert(JsonNode? json, Type type, FieldContext context, string place)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (json is null) return type.IsValueType ? throw Wrong("a value, not null") : null;
        try
        {
            if (type == typeof(string)) return Text();
            if (type == typeof(bool)) return json.GetValue<bool>();
            if (type == typeof(int)) return json.GetValue<int>();
            if (type == typeof(long)) return json.GetValue<long>();
            if (type == typeof(float)) return Number();
            if (type == typeof(double)) return json.GetValue<double>();
            if (type.IsEnum && json.GetValueKind() == JsonValueKind.Number && type.GetCustomAttribute<WithinAttribute>() is { } own && json.GetValue<int>() is var kind && kind >= own.Min && kind <= own.Max)
                return Enum.ToObject(type, kind);
            if (type.IsEnum) return Enum.TryParse(type, Text(), out object? value) && Enum.IsDefined(type, value) ? value : throw Wrong($"one of {string.Join(", ", Enum.GetNames(type))}");
            if (type == typeof(Vector2)) return Numbers(2) is var v ? new Vector2(v[0], v[1]) : default;
            if (type == typeof(Vector3)) return Numbers(json is JsonArray { Count: 2 } ? 2 : 3) is var w ? new Vector3(w[0], w[1], w.Length > 2 ? w[2] : 0f) : default;
            if (type == typeof(Color)) return Color.TryParse(Text(), out Color color) ? color : throw Wrong("a colour like \"#RRGGBB\" or \"#RRGGBBAA\"");
            if (type == typeof(Template)) return FindTemplate(Text());
            if (type == typeof(Node)) return FindNode(Text());
            if (type == typeof(MethodBinding)) return FindMethod(Text());
            if (type.IsAssignableTo(typeof(Component))) return FindComponent(Text());
            if (type.IsArray) return Array(type.GetElementType()!);
            if (type.IsGenericType && type.GetGenericTypeDefinition() is var list && (list == typeof(List<>) || list == typeof(IReadOnlyList<>)))
                return List(type.GetGenericArguments()[0]);
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>)) return Table(type);
            if (json is JsonObject fields)
            {
                object record = Activator.CreateInstance(type)!;
                SetAll(record, fields, context);
                return record;
            }
        }
        catch (Exception exception) when (exception is InvalidOperationException or FormatException or OverflowException or MissingMethodException)
        {
            throw Wrong(type.Name);
        }
        throw Wrong(type.Name);

        ContentException Wrong(string wanted) => new(context.Scope.File.Path, place, $"expected {wanted}, found {json?.ToJsonString() ?? "null"}.");

        string Text() => json is JsonValue value && value.TryGetValue(out string? text) ? text : throw Wrong("a text");

        float Number()
        {
            float number = json.GetValueKind() == JsonValueKind.Number
                ? float.Parse(json.ToJsonString(), CultureInfo.InvariantCulture)
                : throw Wrong("a number");
            return float.IsFinite(number) ? number : throw Wrong("a finite number");
        }

        float[] Numbers(int count)
        {
            if (json is not JsonArray array || array.Count != count) throw Wrong($"a list of {count} numbers");
            return [.. array.Select(item => (float)Convert(item, typeof(float), context, place)!)];
        }

        Array Array(Type item)
        {
            JsonArray source = json as JsonArray ?? throw Wrong("a list");
            var array = System.Array.CreateInstance(item, source.Count);
            for (int i = 0; i < source.Count; i++) array.SetValue(Convert(source[i], item, context, $"{place}[{i}]"), i);
            return array;
        }

        IList List(Type item)
        {
            var made = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(item))!;
            foreach (object? value in Array(item)) made.Add(value);
            return made;
        }

        IDictionary Table(Type table)
        {
            var made = (IDictionary)Activator.CreateInstance(table)!;
            foreach ((string name, JsonNode? item) in json as JsonObject ?? throw Wrong("a table { ... }"))
                made[name] = Convert(item, table.GetGenericArguments()[1], context, $"{place}.{name}");
            return made;
        }

        Template FindTemplate(string name) =>
            context.Host.Content.HasTemplate(name) ? context.Host.Content.GetTemplate(name) : throw Wrong("the name of a template");

        // "#id", "#id/Child/Grandchild" or "." for the node itself; "./Child" starts there.
        Node FindNode(string reference)
        {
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
            return node ?? throw Wrong("a reference to a node of this file, like \"#id\" or \"#id/Child\"");
        }

        object FindComponent(string reference)
        {
            Node node = FindNode(reference);
            foreach (Component component in node.Components)
                if (component.GetType().IsAssignableTo(type)) return component;
            throw Wrong($"a node with a {type.Name}");
        }

        MethodBinding FindMethod(string reference)
        {
            string[] halves = reference.Split(':');
            string[] names = halves.Length == 2 ? halves[1].Split('.') : [];
            if (names.Length == 2)
            {
                foreach (Component component in FindNode(halves[0]).Components)
                {
                    if (component.GetType().Name != names[0]) continue;
                    MethodInfo? method = component.GetType().GetMethod(names[1], Type.EmptyTypes);
                    if (method is not null && method.ReturnType == typeof(void)) return new MethodBinding(component, method);
                }
            }
            throw Wrong("a public method like \"#id:Component.Method\"");
        }
    }

    private static object? Checked(MemberInfo member, object? value, FieldContext context, string place)
    {
        if (value is not null && member.GetCustomAttribute<WithinAttribute>() is { } range)
        {
            // As floats, since the float 0.01 is a little less than the double.
            float number = System.Convert.ToSingle(value, CultureInfo.InvariantCulture);
            if (number < (float)range.Min || number > (float)range.Max)
                throw new ContentException(context.Scope.File.Path, place, $"{value} is not between {range.Min} and {range.Max}.");
        }
        return value;
    }

    /// <summary>Names are written in files with a small first letter, whatever the code has.</summary>
    private static Dictionary<string, MemberInfo> MembersOf(Type type) => Members.GetOrAdd(type, static type =>
    {
        Dictionary<string, MemberInfo> members = [];
        foreach (FieldInfo field in type.GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (!field.IsInitOnly) members[FileName(field.Name)] = field;
        foreach (PropertyInfo property in type.GetProperties(BindingFlags.Public | BindingFlags.Instance))
            if (property.SetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0) members[FileName(property.Name)] = property;
        return members;
    });

    private static string FileName(string name) => char.ToLowerInvariant(name[0]) + name[1..];
}
