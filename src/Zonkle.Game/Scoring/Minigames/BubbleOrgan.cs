using Zonkle.Engine.Input;
using Zonkle.Engine.Tweens;

namespace Zonkle.Game.Scoring.Minigames;

/// <summary>An organ of ship's vents: every key blows a bubble and earns points.</summary>
public sealed class BubbleOrgan : Component
{
    private const string SpawnPointName = "SpawnPoint";

    /// <summary>From its place to where it waits, below the screen.</summary>
    private const float SlideDistance = 20f;

    // Settings

    [Within(0.01, 10)]
    public float slideInTime = 1f;

    /// <summary>Speed of the bubbles in units a second.</summary>
    public float velocityMin = 2.5f;
    public float velocityMax = 4.5f;
    public Template bubbleTemplate = null!;

    /// <summary>The keys, low to high; a child of each tells where its bubbles come out.</summary>
    public TouchItem[] buttons = [];
    public int pointsPerInteraction = 1000;

    // State

    private bool _isFirstKeyboardTap = true;

    public override void OnStart()
    {
        for (int i = 0; i < buttons.Length; i++)
        {
            int key = i;
            Node spawnPoint = buttons[i].Node.Find(SpawnPointName)!;
            buttons[i].Clicked += () => Play(key, spawnPoint);
        }
        Vector3 place = Node.LocalPosition;
        Node.LocalPosition -= new Vector3(0f, SlideDistance, 0f);
        // Otherwise the boats would show behind the pipes.
        Node.TweenMoveTo(place, slideInTime).OnComplete(() => Managers.objectRegistry.bonusBuckets.Node.SetActive(false));
    }

    private void Play(int key, Node spawnPoint)
    {
        BubbleOrganBubble bubble = bubbleTemplate.Instantiate<BubbleOrganBubble>(buttons[key].Node);
        bubble.Node.LocalPosition = spawnPoint.LocalPosition;
        bubble.Node.LocalScale = spawnPoint.LocalScale;
        bubble.Activate(Vector3.Transform(Vector3.UnitY, spawnPoint.LocalRotation) * DecorRandom.Range(velocityMin, velocityMax));
        ZDebug.Log("is this the first tap? " + _isFirstKeyboardTap);
        _isFirstKeyboardTap = false;
        Managers.scoreManager.AddMinigamePoints(pointsPerInteraction);
    }
}
