/*
 * Builds the flat node list of a document by recursive descent and wraps it in a JsonResult. Each
 * call of Parse has its own parser, which looks one token ahead: a parsing method begins with
 * _currentToken on its first token and leaves it on the one after its last. ParseValue and
 * ParseContainer call each other for nested values. A token out of place throws, so no partial
 * result gets out.
 */
namespace Zonkle.Services.ZibSdk.Json;

/// <summary>Makes one document of a row of tokens, or fails as a whole.</summary>
public sealed class JsonParser
{
    /// <summary>No reply is nested as deeply; a hostile one would use up the stack.</summary>
    private const int MaxDepth = 256;

    private readonly List<JsonNode> _nodes = [];
    private readonly IEnumerator<JsonToken> _enum;
    private JsonToken _currentToken;
    private int _depth;

    private JsonParser(IEnumerator<JsonToken> tokens) => _enum = tokens;

    /// <exception cref="ArgumentException">The tokens are not exactly one object or array.</exception>
    public static JsonResult Parse(IEnumerable<JsonToken> tokens)
    {
        using IEnumerator<JsonToken> enumerator = tokens.GetEnumerator();
        return new JsonParser(enumerator).Parse();
    }

    private JsonResult Parse()
    {
        MoveNext();
        if (_currentToken.Type is not (TokenType.OpeningCurlyBracket or TokenType.OpeningSquareBracket)) throw new ArgumentException($"Unexpected token type {_currentToken.Type}");
        ParseValue(null);
        // Refuses anything behind the root, such as the 2 in [1] 2.
        Munch(TokenType.Eof);
        return new JsonResult(_nodes);
    }

    private void ParseValue(string? key)
    {
        switch (_currentToken.Type)
        {
            case TokenType.String or TokenType.Number or TokenType.Bool or TokenType.Null:
                // A Null token carries no value; Create puts its own marker in place of the null.
                _nodes.Add(JsonNode.Create(_currentToken.Value, key));
                MoveNext();
                break;
            case TokenType.OpeningCurlyBracket:
                ParseContainer(key, TokenType.ClosingCurlyBracket, ParseMember, JsonNode.Object);
                break;
            case TokenType.OpeningSquareBracket:
                ParseContainer(key, TokenType.ClosingSquareBracket, () => ParseValue(null), JsonNode.Array);
                break;
            default:
                throw new ArgumentException($"Expected value, got {_currentToken.Type}");
        }
    }

    private void ParseContainer(string? key, TokenType closing, Action parseItem, Func<int, string?, JsonNode> node)
    {
        // 256 levels pass and the next one throws. Siblings do not add up, because closing a
        // container lowers the count again.
        if (++_depth > MaxDepth) throw new ArgumentException($"Nested more than {MaxDepth} deep");
        int index = _nodes.Count;
        // Holds the container's place ahead of its children, since its size is known only after
        // they are parsed.
        _nodes.Add(node(0, key));
        MoveNext();
        if (_currentToken.Type != closing)
        {
            parseItem();
            while (_currentToken.Type != closing)
            {
                // An item must follow the comma, so [1,] fails on the closing bracket.
                Munch(TokenType.Comma);
                parseItem();
            }
        }
        MoveNext();
        // In {"a":[1,2]} the array at index 1 closes when the list has 4 nodes and gets size 3;
        // the object at 0 gets 4. JsonResult steps from child to child by these sizes.
        _nodes[index] = node(_nodes.Count - index, key);
        _depth--;
    }

    private void ParseMember()
    {
        // Read before Munch, which checks the type but also replaces the current token.
        string? name = _currentToken.Value as string;
        Munch(TokenType.String);
        Munch(TokenType.Colon);
        ParseValue(name);
    }

    private void Munch(TokenType type)
    {
        if (_currentToken.Type != type) throw new ArgumentException($"Expected {type} got {_currentToken.Type}");
        MoveNext();
    }

    /// <summary>
    /// Past the last token this gives Eof, so callers need no end check.
    /// </summary>
    private void MoveNext() => _currentToken = _enum.MoveNext() ? _enum.Current : new JsonToken(TokenType.Eof);
}
