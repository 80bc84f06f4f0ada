/*
 * Reads the tokens by recursive descent with one token of lookahead. Parse demands an object or
 * array first, lets ParseValue and ParseContainer call each other down the nesting, and then
 * demands the end. The nodes go into one flat list in document order, each container ahead of its
 * contents. Any mismatch throws and leaves the half-filled list behind with the parser, which
 * serves a single run.
 */
namespace Zonkle.Game.ServiceSdk.Json;

/// <summary>Makes one document of a row of tokens, or fails as a whole.</summary>
public sealed class JsonParser
{
    /// <summary>No reply is nested as deeply; a hostile one would use up the stack.</summary>
    private const int MaxDepth = 256;

    private readonly List<JsonNode> mNodes = [];
    private readonly IEnumerator<JsonToken> mEnum;
    /// <summary>
    /// The next token not yet used up. A parsing method starts with its first token here and leaves
    /// the one after its last.
    /// </summary>
    private JsonToken mCurrentToken;
    private int depth;

    private JsonParser(IEnumerator<JsonToken> tokens) => mEnum = tokens;

    /// <exception cref="ArgumentException">The tokens are not exactly one object or array.</exception>
    public static JsonResult Parse(IEnumerable<JsonToken> tokens)
    {
        using IEnumerator<JsonToken> enumerator = tokens.GetEnumerator();
        return new JsonParser(enumerator).Parse();
    }

    private JsonResult Parse()
    {
        MoveNext();
        if (mCurrentToken.Type is not (TokenType.OpeningCurlyBracket or TokenType.OpeningSquareBracket)) throw new ArgumentException($"Unexpected token type {mCurrentToken.Type}");
        ParseValue(null);
        Munch(TokenType.Eof);
        return new JsonResult(mNodes);
    }

    private void ParseValue(string? key)
    {
        switch (mCurrentToken.Type)
        {
            case TokenType.String or TokenType.Number or TokenType.Bool or TokenType.Null:
                mNodes.Add(JsonNode.Create(mCurrentToken.Value, key));
                MoveNext();
                break;
            case TokenType.OpeningCurlyBracket:
                ParseContainer(key, TokenType.ClosingCurlyBracket, ParseMember, JsonNode.Object);
                break;
            case TokenType.OpeningSquareBracket:
                ParseContainer(key, TokenType.ClosingSquareBracket, () => ParseValue(null), JsonNode.Array);
                break;
            default:
                throw new ArgumentException($"Expected value, got {mCurrentToken.Type}");
        }
    }

    private void ParseContainer(string? key, TokenType closing, Action parseItem, Func<int, string?, JsonNode> node)
    {
        if (++depth > MaxDepth) throw new ArgumentException($"Nested more than {MaxDepth} deep");
        int index = mNodes.Count;
        // Holds the container's place, as its size is known only after its contents have been
        // added.
        mNodes.Add(node(0, key));
        MoveNext();
        if (mCurrentToken.Type != closing)
        {
            parseItem();
            // An item must follow each comma, so [1,] throws at the bracket; a missing bracket
            // throws at the end of the tokens, where a comma is expected.
            while (mCurrentToken.Type != closing)
            {
                Munch(TokenType.Comma);
                parseItem();
            }
        }
        MoveNext();
        // The size counts the container itself and everything nested in it. For {"a":[1,2]} the
        // array at index 1 gets 4 - 1 = 3 and the object 4 - 0 = 4.
        mNodes[index] = node(mNodes.Count - index, key);
        depth--;
    }

    private void ParseMember()
    {
        // Read before Munch moves on. Repeated names are not checked, and each adds its own node.
        string? name = mCurrentToken.Value as string;
        Munch(TokenType.String);
        Munch(TokenType.Colon);
        ParseValue(name);
    }

    private void Munch(TokenType type)
    {
        if (mCurrentToken.Type != type) throw new ArgumentException($"Expected {type} got {mCurrentToken.Type}");
        MoveNext();
    }

    private void MoveNext() => mCurrentToken = mEnum.MoveNext() ? mEnum.Current : new JsonToken(TokenType.Eof);
}
