namespace Zonkle.Game.Scoring.Fever;

/// <summary>A camera for the finale that can be switched on and off.</summary>
public sealed class FeverBallCam : Component
{
    public Camera feverBallCamera = null!;

    public event Action<bool>? OnFeverBallCameraEnabled;

    public void EnableCamera(bool enabled)
    {
        feverBallCamera.Enabled = enabled;
        OnFeverBallCameraEnabled.Raise(enabled);
    }
}
