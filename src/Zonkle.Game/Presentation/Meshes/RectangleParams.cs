namespace Zonkle.Game.Presentation.Meshes;

/// <summary>One copy of a quad: its colour and its place.</summary>
public readonly record struct RectangleParams(Color color, Matrix4x4 matrix);
