using System.Numerics;
using Zonkle.Desktop.Drawing;
using Zonkle.Engine;
using Zonkle.Engine.Input;

namespace Zonkle.Desktop;

/// <summary>Clicks, keys, pictures and the end that were ordered on the command line, each at its time of the game's own clock.</summary>
internal sealed class Script(Options options, EngineHost host)
{
    /// <summary>Keeps clear of the fingers that the window itself reports.</summary>
    private const int Finger = 9;

    /// <summary>How long after the end of a touch its lift can still be reported: a few frames.</summary>
    private const float LiftSeconds = 0.1f;

    private readonly InputState _input = host.Service<InputState>();
    private readonly List<Options.Screenshot> _pictures = [.. options.Screenshots.OrderBy(static picture => picture.Seconds)];
    private readonly Queue<float> _backs = new(options.Backs.Order());
    private bool _pressing;

    public bool IsOver => options.QuitAfter is { } end && host.Clock.RealTime >= end && _pictures.Count == 0;

    public bool WantsPicture => _pictures.Count > 0 && host.Clock.RealTime >= _pictures[0].Seconds;

    public void PressButtons()
    {
        double now = host.Clock.RealTime;
        bool wasPressing = _pressing;
        _pressing = false;
        foreach (Options.Touch touch in options.Touches)
        {
            double held = now - touch.Seconds;
            if (held < 0 || held >= touch.Length + LiftSeconds) continue;
            _pressing = held < touch.Length;
            Vector2 place = Vector2.Lerp(touch.From, touch.To, MathF.Min((float)held / touch.Length, 1f));
            if (_pressing || wasPressing) _input.SetPointer(Finger, ToPixels(place), _pressing);
        }
        if (!_backs.TryPeek(out float back) || now < back) return;
        _backs.Dequeue();
        _input.PressBack();
    }

    public void TakePictures(GlDisplay display)
    {
        while (WantsPicture)
        {
            string file = _pictures[0].File;
            _pictures.RemoveAt(0);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            display.Save(file);
        }
    }

    /// <summary>The screen of 1080 x 1920 lies in the middle of the window, as large as fits.</summary>
    private Vector2 ToPixels(Vector2 point)
    {
        var window = new Vector2(host.Display.Width, host.Display.Height);
        Vector2 offset = (point - new Vector2(540f, 960f)) * host.Display.PixelScale;
        return window * 0.5f + offset with { Y = -offset.Y };
    }
}
