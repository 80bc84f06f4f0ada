using Zonkle.Engine.Particles;
using Zonkle.Game.Board.Pools;
using Zonkle.Game.Masters;

namespace Zonkle.Screens.Demo;

/// <summary>Shows all effect templates in rows, each with its name, and plays them again and again.</summary>
public sealed class EffectShow : Component
{
    public int columns = 5;

    /// <summary>Units from one effect to the next.</summary>
    public Vector2 spacing = new(2.15f, 2.6f);

    public float secondsEach = 2f;

    private readonly List<Node> _effects = [];

    public override void OnStart()
    {
        string folder = Path.Combine(Host.Content.Folder, "templates", "effects");
        string[] names = [.. Directory.GetFiles(folder, "*.json").Select(file => Path.GetFileNameWithoutExtension(file)).Order()];
        for (int i = 0; i < names.Length; i++)
        {
            var place = new Vector3((i % columns - (columns - 1) * 0.5f) * spacing.X, -(i / columns) * spacing.Y, 0f);
            Node cell = Host.Scenes.Create(names[i], Node);
            cell.LocalPosition = place;
            Node label = Host.Scenes.Create("Label", cell);
            label.LocalPosition = new Vector3(0f, -0.95f, 0f);
            label.Add<TextRenderer>(text => (text.Text, text.Size, text.Font, text.MaxWidth) = (cell.Name, 0.24f, "Fredoka-600", spacing.X - 0.1f));
            Node effect = Host.Content.GetTemplate("effects/" + names[i]).Instantiate(cell, active: false);
            // There is no pool here to take them back, and no board to fly over or to fall on.
            foreach (Component component in effect.GetAll<Component>())
                if (component is PoolObject or ReturnToPoolAfterDelay or SmashingFlight or SlimeDrop or DestroyObjectAtShotComplete) Host.DestroyNow(component);
            effect.LocalPosition = Vector3.Zero;
            _effects.Add(effect);
        }
        StartTask(Play());
    }

    private IEnumerator<Wait> Play()
    {
        while (true)
        {
            foreach (Node effect in _effects)
            {
                effect.SetActive(false);
                foreach (ParticleSystem system in effect.GetAllBelow<ParticleSystem>(includeInactive: true)) system.Clear();
                effect.SetActive(true);
            }
            yield return Wait.Seconds(secondsEach);
        }
    }
}
