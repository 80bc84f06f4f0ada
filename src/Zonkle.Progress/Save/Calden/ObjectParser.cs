/*
 * Walks objects by reflection in both directions. Writing recurses through ToJson, reading through
 * FromJson and Fill. Writing takes properties and static members too, but reading sets only
 * instance fields, so a property's value goes out and isn't restored.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Zonkle.Engine.Json;

namespace Zonkle.Progress.Save.Calden;

/// <summary>Turns records into JSON maps and back: their public fields and properties are the keys.</summary>
public static class ObjectParser
{
    private const BindingFlags Members = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static;

    public static JsonMap toJsonDictionary(object x)
    {
        var map = new JsonMap();
        foreach (FieldInfo field in x.GetType().GetFields(Members)) map.Add(field.Name, ToJson(field.GetValue(x)));
        foreach (PropertyInfo property in x.GetType().GetProperties(Members)) map.Add(property.Name, ToJson(property.GetValue(x)));
        return map;
    }

    /// <summary>Fills the fields that the map knows; the others keep their values.</summary>
    /// <exception cref="FormatException">A value can't be one of its field's type.</exception>
    public static void setObjectFieldsFromJsonDictionary(object obj, JsonMap jsonDictionary)
    {
        foreach (FieldInfo field in obj.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            if (!jsonDictionary.TryGetValue(field.Name, out object? value)) continue;
            // An existing nested object is filled in place, so fields its map lacks keep their
            // values. SetValue is needed even then: of a struct, Fill changes only a boxed copy.
            field.SetValue(obj, value is JsonMap map && field.GetValue(obj) is { } nested ? Fill(nested, map) : FromJson(value, field.FieldType));
        }
    }

    /// <summary>
    /// Strings must be caught before IEnumerable, or they would become lists of characters.
    /// </summary>
    private static object? ToJson(object? value) => value switch
    {
        null or string => value,
        IEnumerable list => list.Cast<object?>().Select(ToJson).ToList(),
        _ when value.GetType().IsPrimitive => value,
        _ => toJsonDictionary(value),
    };

    private static object? FromJson(object? value, Type type)
    {
        switch (value)
        {
            case JsonMap map:
                return Fill(Activator.CreateInstance(type)!, map);
            case List<object?> items:
                var list = (IList)Activator.CreateInstance(type)!;
                // Null items are dropped: [1, null, 2] gives a list of two.
                foreach (object? item in items)
                    if (item is not null) list.Add(FromJson(item, type.GetGenericArguments()[0]));
                return list;
            case null when typeof(IList).IsAssignableFrom(type):
                return Activator.CreateInstance(type);
            default:
                // Whole numbers arrive as long, so 5 for an int field is converted here. Null
                // passes through, and SetValue stores it as 0 in such a field.
                return value is null || value.GetType() == type ? value : Convert.ChangeType(value, type, CultureInfo.InvariantCulture);
        }
    }

    private static object Fill(object record, JsonMap map)
    {
        setObjectFieldsFromJsonDictionary(record, map);
        return record;
    }
}
