/*
 * Writes the fields of a JSON object into a component or settings record by reflection. SetAll
 * looks up each JSON name in a table of the type's writable members, which is built once per type
 * and kept; a FieldValue converts the JSON to the member's type, then the range is checked and the
 * member set. A FieldValue that holds a record calls SetAll again for it, so nested records keep
 * the same rules. Members that the JSON doesn't name keep the value they had.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Text.Json.Nodes;

namespace Zonkle.Engine.Content;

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
            // A settings record has no component, so its place begins with the dot.
            string place = $"{context.Component?.Node.Path}.{type.Name}.{name}";
            if (!members.TryGetValue(name, out MemberInfo? member))
                throw new ContentException(context.Scope.File.Path, place, $"{type.Name} has no field \"{name}\".");
            var value = new FieldValue(json, context, place);
            if (member is FieldInfo field) field.SetValue(target, Checked(member, value.As(field.FieldType), context, place));
            else if (member is PropertyInfo property) property.SetValue(target, Checked(member, value.As(property.PropertyType), context, place));
        }
    }

    private static object? Checked(MemberInfo member, object? value, FieldContext context, string place)
    {
        // The range stands on the member, not on its type. Null skips the check, and both bounds
        // themselves are allowed.
        if (value is not null && member.GetCustomAttribute<WithinAttribute>() is { } range)
        {
            // As floats, since the float 0.01 is a little less than the double.
            float number = Convert.ToSingle(value, CultureInfo.InvariantCulture);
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
        // Init-only properties count as settable here. Properties come after fields, so a property
        // Speed would replace a field speed, since both are "speed" in files.
        foreach (PropertyInfo property in type.GetProperties(BindingFlags.Public | BindingFlags.Instance))
            if (property.SetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0) members[FileName(property.Name)] = property;
        return members;
    });

    /// <summary>
    /// Only the first letter changes: MaxSpeed is "maxSpeed" in a file.
    /// </summary>
    private static string FileName(string name) => char.ToLowerInvariant(name[0]) + name[1..];
}
