using System.Collections;

namespace Zonkle.Services.ZibSdk.Json;

/// <summary>
/// A look at one value of a document. Asking for what isn't there never fails: it gives <see cref="Empty"/>, which
/// reads as no text, 0 or false.
/// </summary>
public readonly struct JsonResult : IEnumerable<JsonResult>
{
    public static readonly JsonResult Empty;
    public static readonly IReadOnlyList<JsonResult> EmptyList = [];

    private readonly IReadOnlyList<JsonNode>? _nodes;
    private readonly int _index;
    private readonly int _end;

    internal JsonResult(IReadOnlyList<JsonNode> nodes, int index = 0)
    {
        _nodes = nodes;
        _index = index;
        _end = index + nodes[index].Size;
    }

    public bool HasValue => _index < _end;

    public bool IsObject => HasValue && GetNode().IsObject;

    public bool IsArray => HasValue && GetNode().IsArray;

    public bool IsNull => HasValue && GetNode().IsNull;

    public bool IsBoolean => HasValue && GetNode().IsBoolean;

    public bool IsString => HasValue && GetNode().IsString;

    public bool IsNumber => HasValue && GetNode().IsNumber;

    /// <summary>The first member of that name.</summary>
    public JsonResult this[string? key]
    {
        get
        {
            if (key is null || !IsObject) return Empty;
            foreach (JsonResult member in Children())
            {
                if (member.GetNode().Key == key) return member;
            }
            return Empty;
        }
    }

    public JsonResult this[int index] => IsArray && index >= 0 ? Children().ElementAtOrDefault(index) : Empty;

    public static implicit operator int(JsonResult json) => json.AsInt32();

    public static implicit operator long(JsonResult json) => json.AsInt64();

    public static implicit operator float(JsonResult json) => json.AsSingle();

    public static implicit operator double(JsonResult json) => json.AsDouble();

    public static implicit operator decimal(JsonResult json) => json.AsDecimal();

    public static implicit operator bool(JsonResult json) => json.AsBoolean();

    public static implicit operator string?(JsonResult json) => json.AsString();

    public decimal AsDecimal() => HasValue ? GetNode().AsDecimal : 0.0m;

    public string? AsString() => HasValue ? GetNode().AsString : null;

    public bool AsBoolean() => HasValue && GetNode().AsBoolean;

    /// <exception cref="OverflowException">The number is out of range.</exception>
    public int AsInt32() => decimal.ToInt32(AsDecimal());

    /// <exception cref="OverflowException">The number is out of range.</exception>
    public long AsInt64() => decimal.ToInt64(AsDecimal());

    public float AsSingle() => (float)AsDecimal();

    public double AsDouble() => (double)AsDecimal();

    /// <summary>How many members or elements there are.</summary>
    public int Count() => Children().Count();

    /// <summary>The members' names in their order, doubles included.</summary>
    public IEnumerable<string> GetKeys() => IsObject ? Children().Select(member => member.GetNode().Key!) : [];

    /// <summary>The members or elements; a text, number or boolean gives itself.</summary>
    public IEnumerable<JsonResult> AsEnumerable() => IsString || IsNumber || IsBoolean ? [this] : Children();

    public IReadOnlyList<JsonResult> AsList() => HasValue && !IsNull ? [.. AsEnumerable()] : EmptyList;

    /// <summary>The members by their names; of doubles the last.</summary>
    public Dictionary<string, JsonResult> AsDictionary()
    {
        var members = new Dictionary<string, JsonResult>();
        if (IsObject)
        {
            foreach (JsonResult member in Children()) members[member.GetNode().Key!] = member;
        }
        return members;
    }

    public IEnumerator<JsonResult> GetEnumerator() => AsEnumerable().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private JsonNode GetNode() => _nodes![_index];

    /// <summary>Each child follows the one before and all that is below it.</summary>
    private IEnumerable<JsonResult> Children()
    {
        for (int i = _index + 1; i < _end; i += _nodes![i].Size) yield return new JsonResult(_nodes!, i);
    }
}
