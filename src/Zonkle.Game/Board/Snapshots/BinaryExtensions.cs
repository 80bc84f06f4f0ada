/*
 * Stores vectors and quaternions as bare 32-bit floats with no tag or length, so values must be
 * read in exactly the order they were written.
 */
namespace Zonkle.Game.Board.Snapshots;

public static class BinaryWriterExtensions
{
    public static void Write(this BinaryWriter writer, Vector3 vector)
    {
        writer.Write(vector.X);
        writer.Write(vector.Y);
        writer.Write(vector.Z);
    }

    public static void Write(this BinaryWriter writer, Quaternion quaternion)
    {
        writer.Write(quaternion.X);
        writer.Write(quaternion.Y);
        writer.Write(quaternion.Z);
        writer.Write(quaternion.W);
    }
}

public static class BinaryReaderExtensions
{
    /// <summary>
    /// Arguments are evaluated left to right, so the 12 bytes come back as X, Y, Z.
    /// </summary>
    public static Vector3 ReadVector3(this BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());

    public static Quaternion ReadQuaternion(this BinaryReader reader) =>
        new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
}
