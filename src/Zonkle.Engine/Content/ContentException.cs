namespace Zonkle.Engine.Content;

/// <summary>A content file says something that can't be: the message names the file, the place and the remedy.</summary>
public sealed class ContentException(string file, string place, string problem)
    : Exception($"{file}: {place}: {problem}");
