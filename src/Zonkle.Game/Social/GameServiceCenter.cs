namespace Zonkle.Game.Social;

/// <summary>The account that shows achievements: nobody is signed in.</summary>
public sealed class GameServiceCenter : Component
{
    public bool IsAuthenticated() => false;

    public void PostAchievement(string identifier, float percentComplete) { }
}
