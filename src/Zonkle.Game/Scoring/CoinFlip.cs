namespace Zonkle.Game.Scoring;

/// <summary>The coin that may give a ball back after a total miss.</summary>
public sealed class CoinFlip : Component
{
    public Node? textPlacement;
    public float spinTime = 2f;

    public Action<bool>? onCompleteCallback { get; set; }

    public void Activate(bool freeBallFlip) => this.InvokeAsync(spinTime, () => onCompleteCallback?.Invoke(true));
}
