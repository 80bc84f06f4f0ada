/*
 * Moves a map root by hand and checks that Audio_MetaMapManager turns the movement into the
 * Velocity parameter, which returns to zero once the root rests.
 */
using System.Numerics;
using Zonkle.Engine.Audio;
using Zonkle.Engine.Scenes;
using Zonkle.Screens.Map;

namespace Zonkle.Game.Tests.Map;

public sealed class MapSoundTests
{
    [Fact]
    public void The_wind_over_the_map_rises_and_falls_gently()
    {
        using var game = new TestGame(("empty", TestGame.EmptyScene));
        game.Load("empty");
        var sound = (SilentSound)game.Host.Sound;
        Node map = game.Host.Scenes.Create("Map");
        game.Host.Scenes.Create("Ambience").Add<Audio_MetaMapManager>(ambience => ambience.mapRoot = map);
        game.Run(0.1f);
        Assert.Equal(0f, sound.GetParameter("Velocity"));
        map.Position = new Vector3(0f, 10f, 0f);
        game.Run(1f / 60f);
        // Ten units in a sixtieth of a second are 600 units per second, yet 5 is expected: the raw
        // speed is not passed on.
        Assert.Equal(5f, sound.GetParameter("Velocity"));
        game.Run(0.1f);
        Assert.Equal(0f, sound.GetParameter("Velocity"));
    }
}
