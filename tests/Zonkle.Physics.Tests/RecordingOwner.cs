/*
 * Writes one journal line for each collision it is told of and then runs the test's own hook, so
 * that owners sharing a journal show who heard of what, and in which order.
 */
namespace Zonkle.Physics.Tests;

internal sealed class RecordingOwner(List<string> journal, string name) : IPhysOwner
{
    public bool IsBall { get; init; }

    public bool CanHandleCollisions { get; init; }

    public Action? Touched { get; init; }

    public void OnCollision(PhysShape? other)
    {
        journal.Add($"{name} by {other?.mUserdata}");
        Touched?.Invoke();
    }

    public override string ToString() => name;
}
