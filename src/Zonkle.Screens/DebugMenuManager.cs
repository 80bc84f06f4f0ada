/*
 * Builds a developers' menu on demand from copies of one button template. OnStart makes the one
 * lasting button, and a press on it runs CreateMenu or DestroyMenu, depending on whether
 * _background is null, which is the only record of the menu being open. CreateMenu needs that
 * button and both templates. The other buttons are made on opening and destroyed on closing, so
 * the preferences are read afresh each time.
 */
using Zonkle.Engine.Input;
using Zonkle.Engine.Shapes;
using Zonkle.Game.Board;
using Zonkle.Progress.Save;
using Zonkle.Screens.Map;

namespace Zonkle.Screens;

/// <summary>
/// A menu for developers: the map, a toggle for each preference, and a fresh start. It shows only where a scene gives
/// it templates.
/// </summary>
[ExecutionOrder(BoardOrder.Managers)]
public sealed class DebugMenuManager : Component
{
    private const float GapInButtonHeights = -1.25f;
    private const float GroupGap = 0.5f;

    // Settings

    /// <summary>A node with a touch item, a box collider and a text below it; null for no menu.</summary>
    public Template? buttonTemplate;

    /// <summary>May carry a text for the game's version.</summary>
    public Template? backgroundTemplate;

    /// <summary>
    /// Where the lasting button stands while the menu is closed; its Z also serves the whole column
    /// of the open menu.
    /// </summary>
    public Vector3 buttonPosition;
    public Vector3 buttonScale = Vector3.One;

    // State

    private readonly List<Node> _buttons = [];
    private Node _debugButton = null!;
    private Node? _background;

    public override void OnStart()
    {
        if (buttonTemplate is null) return;
        _debugButton = MakeButton("Menu", buttonPosition);
        _debugButton.Require<TouchItem>().Pressed += OnDebugButtonDown;
    }

    public void OnDebugButtonDown()
    {
        if (_background is null) CreateMenu();
        else DestroyMenu();
    }

    public void CreateMenu()
    {
        _background = backgroundTemplate!.Instantiate(Node);
        if (_background.GetBelow<TextRenderer>() is { } version) version.Text = SharedManagers.appInfoManager.GetBundleVersion();

        _debugButton.Position = new Vector3(0f, 8f, buttonPosition.Z);
        SetText(_debugButton, "Back");
        // Negative, because the column grows downwards: a collider 0.8 high at scale 1 gives -1,
        // so the first button stands at 6 and the first toggle at 6 - 1 - 0.5 = 4.5.
        float gap = GapInButtonHeights * _debugButton.Require<BoxCollider>().Size.Y * buttonScale.Y;
        float y = 6f;
        AddButton("Select Level", _ => MetaMapManager.LoadMetaMap(null, null, false));
        y -= GroupGap;
        foreach (string preference in Preferences.GetPreferences().Keys)
        {
            if (preference != Preferences.autoCompleteTransactions)
                AddButton(ToggleText(preference), button => Toggle(button, preference));
        }
        y -= GroupGap;
        AddButton("Delete save data", _ => DeleteSaveData());

        // Moves the y it shares with CreateMenu, so the order of the calls is the order on the
        // screen. The press gets the button itself, which lets Toggle rewrite its text.
        void AddButton(string text, Action<Node> press)
        {
            Node button = MakeButton(text, new Vector3(0f, y, buttonPosition.Z));
            button.Require<TouchItem>().Pressed += () => press(button);
            _buttons.Add(button);
            y += gap;
        }
    }

    public void DestroyMenu()
    {
        Host.Destroy(_background);
        _background = null;
        foreach (Node button in _buttons) Host.Destroy(button);
        // Emptied so that the next closing doesn't destroy the same nodes again.
        _buttons.Clear();
        _debugButton.Position = buttonPosition;
        SetText(_debugButton, "Menu");
    }

    public void DeleteSaveData() => PersistedDataManager.instance.DeleteData(false);

    private static void Toggle(Node button, string preference)
    {
        Preferences.Toggle(preference);
        // Comes after the toggle, because ToggleText reads the stored value and would otherwise
        // show the old one.
        SetText(button, ToggleText(preference));
    }

    private static string ToggleText(string preference) => $"{preference} [{(Preferences.GetPreference(preference) ? 'x' : ' ')}]";

    private static void SetText(Node button, string text) => button.GetBelow<TextRenderer>()!.Text = text;

    private Node MakeButton(string text, Vector3 position)
    {
        Node button = buttonTemplate!.Instantiate(Node, position);
        button.LocalScale = buttonScale;
        SetText(button, text);
        return button;
    }
}
