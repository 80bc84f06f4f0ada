/*
 * Starts the built program, plays it from outside and judges it by its pictures, its output and
 * its sounds. A test chains steps on Play; Run carries them out and returns one picture for each
 * TakePicture, in that order. Where the test has to act on the screen, a sound server or a lock
 * file meanwhile, Run goes to a worker thread and is awaited at the end, which also brings its
 * failures back. Places for At and Click are in units of a 1080 by 1920 layout with y downwards,
 * while TestScreen.Click takes pixels. Tests that need Linux or a sound server return early
 * without them, and then check nothing.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Text;
using Zonkle.Engine;
using Zonkle.Engine.Graphics;

namespace Zonkle.Desktop.Tests;

/// <summary>The real program in a real window. A step is a call on <see cref="Play"/>, a check a look at its pictures.</summary>
public sealed class WindowTests
{
    [Theory]
    [InlineData(540, 960)]
    [InlineData(900, 960)]
    [InlineData(480, 960)]
    public void The_demonstration_draws_the_same_things_in_every_shape_of_window(int width, int height)
    {
        using var play = new Play("demo");
        // The same points are read in all three shapes, though x = 886 lies beyond the right edge
        // of two of them. At has to turn layout units into pixels for that.
        Picture picture = play.Window(width, height).Wait(0.5f).TakePicture().Run()[0];

        Assert.Equal((width, height), (picture.Width, picture.Height));
        Color peg = picture.At(79f, 106f);
        Assert.True(peg.B > 200 && peg.R < 100, $"The blue peg is {peg}.");
        Assert.True(picture.ColorsWithin(130f, 220f, 820f, 40f) > 10, "The English line is missing.");
        Color surface = picture.At(886f, 940f);
        Assert.True(surface.G > surface.R, $"The texture that a camera draws into is {surface}.");
        // Stricter than the tests that only forbid "[E": the demonstration may not print a single
        // opening bracket.
        Assert.DoesNotContain("[", play.Output);
    }

    [Fact]
    public void A_click_goes_to_the_button_under_it()
    {
        using var play = new Play("demo");
        List<Picture> pictures = play.Window(540, 960).Wait(0.3f).TakePicture().Click(560f, 1640f).TakePicture().Run();

        // Both limits are needed: green below 100 before the click shows that the tick wasn't
        // already set, and green above 120 after it shows that the click set it.
        Color before = pictures[0].At(536f, 1662f), after = pictures[1].At(536f, 1662f);
        Assert.True(before.G < 100 && after.G > 120, $"The tick turned from {before} to {after}.");
    }

    [Fact]
    public async Task A_tap_on_a_touchpad_counts_and_the_click_that_brings_the_window_back_does_not()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var screen = new TestScreen(540, 960);
        using var play = new Play("demo");
        // The delays below add up to 2.5 s, so both clicks are over well before the picture is
        // taken after 6 s.
        Task<List<Picture>> run = Task.Run(() => play.On(screen).Window(540, 960).Wait(6f).TakePicture().Run());
        nuint window = screen.WaitForWindow();
        await Task.Delay(500);
        // Takes the focus from the game. When it comes back, the first click follows at once and
        // must be dropped; the second comes a second later and must count. If both counted, the
        // tick would be switched twice.
        screen.Focus(0);
        await Task.Delay(1000);
        screen.Focus(window);
        // In a window of 540 by 960 a pixel is two units, so this is (560, 1640), the place that
        // the click test uses.
        screen.Click(280, 820);
        await Task.Delay(1000);
        screen.Click(280, 820);

        Color tick = (await run)[0].At(536f, 1662f);
        Assert.True(tick.G > 120, $"The tick is {tick}.");
    }

    [Fact]
    public async Task Ten_quick_taps_are_ten_clicks_where_the_window_manager_holds_them_back()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var screen = new TestScreen(540, 960, "openbox");
        using var play = new Play("demo");
        // The taps are counted by the sound that the button makes, one line in play.Sounds for
        // each, so a tap that is lost or doubled changes the number.
        Task run = Task.Run(() => play.On(screen).Window(540, 960).RecordSound().Wait(4f).Run());
        screen.WaitForWindow();
        await Task.Delay(300);
        // On the large button.
        for (int i = 0; i < 10; i++) screen.Click(360, 740);
        await run;

        Assert.Equal(10, play.Sounds.Count(static line => line.Contains("Play_UI_Generic")));
    }

    [Fact]
    public void A_second_program_keeps_off_the_saves_of_the_first()
    {
        DirectoryInfo saves = Directory.CreateTempSubdirectory("zonkle-play-");
        // Holding "in-use" open with FileShare.None takes the place of a first program that is
        // still running.
        using (new FileStream(Path.Combine(saves.FullName, "in-use"), FileMode.Create, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.Contains("already running", Start(saves.FullName));
            // Only the lock file is there, so the second program has written nothing into the
            // folder.
            Assert.Single(saves.GetFiles());
        }
        // Comes after the using block, as Windows doesn't delete a file that is still held open.
        saves.Delete(true);
    }

    [Fact]
    public async Task Whoever_closes_the_game_and_starts_it_again_at_once_plays()
    {
        using var play = new Play("demo");
        Task run;
        // The program hasn't run yet, and FileMode.Create makes a file but no folder.
        Directory.CreateDirectory(play.DataFolder);
        using (new FileStream(Path.Combine(play.DataFolder, "in-use"), FileMode.Create, FileAccess.ReadWrite, FileShare.None))
        {
            // The program starts while the lock is held and gets it only after two seconds. It has
            // to wait for it instead of giving up at once.
            run = Task.Run(() => play.Window(270, 480).Wait(0.5f).Run());
            await Task.Delay(2000);
        }
        await run;
    }

    [Fact]
    public async Task A_second_start_brings_the_running_game_to_the_front()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var screen = new TestScreen(540, 960);
        using var play = new Play();
        // The 600 s are only an upper limit that keeps the game open; play.End() stops it as soon
        // as the check is done.
        Task run = Task.Run(() => play.On(screen).Window(270, 480).Wait(600f).Run());
        nuint game = screen.WaitForWindow();
        screen.Cover();
        // Without this the last check would also pass if the game had been on top all the time.
        Assert.NotEqual(game, screen.GetTop());
        // A busy game may miss the first calls, but it answers a later one.
        Assert.Contains(Enumerable.Range(0, 10), _ => Start(play.DataFolder) == "");
        // An empty complaint means that the running game has answered, but the window may rise
        // later. 3000 tries of 20 ms give it a minute.
        for (int tries = 0; tries < 3000 && screen.GetTop() != game; tries++) await Task.Delay(20);
        Assert.Equal(game, screen.GetTop());
        play.End();
        await run;
    }

    [Fact]
    public async Task The_game_goes_on_when_the_terminal_is_closed_that_it_was_started_from()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var screen = new TestScreen(540, 960);
        using var play = new Play("demo");
        Task<List<Picture>> run = Task.Run(() => play.On(screen).Window(270, 480).Wait(4f).TakePicture().Run());
        screen.WaitForWindow();
        // The picture is due after 4 s, so it can only be there if the program outlives its
        // terminal.
        play.CloseTerminal();
        Assert.Single(await run);
    }

    [Fact]
    public void Alone_the_program_says_that_its_folder_is_missing()
    {
        DirectoryInfo elsewhere = Directory.CreateTempSubdirectory("zonkle-play-");
        // GetFiles doesn't look into subfolders, so the copy has the program and its libraries but
        // none of the folders beside them.
        foreach (string file in Directory.GetFiles(AppContext.BaseDirectory)) File.Copy(file, Path.Combine(elsewhere.FullName, Path.GetFileName(file)));
        // The message ends with the line break of the system, which is made "\n" before the
        // comparison.
        Assert.Equal($"{Product.Name}'s other files aren't here. Please unpack the whole folder and start the game in it.\n", Start(elsewhere.FullName, elsewhere.FullName).ReplaceLineEndings("\n"));
        elsewhere.Delete(true);
    }

    /// <summary>Starts the program, also out of another folder than ours, and gives what it complains about.</summary>
    private static string Start(string dataFolder, string? programFolder = null)
    {
        // "--quit-after" ends a start that succeeds. ReadToEnd returns when the program closes its
        // error stream, so it also waits for the program; an empty result means that it had
        // nothing to complain about.
        var start = new ProcessStartInfo("dotnet", [Path.Combine(programFolder ?? AppContext.BaseDirectory, "zonkle.dll"), "--data", dataFolder, "--quit-after", "1"])
        {
            RedirectStandardError = true,
        };
        using Process program = Process.Start(start)!;
        return program.StandardError.ReadToEnd();
    }

    [Fact]
    public void A_new_player_comes_straight_into_the_first_level()
    {
        using var play = new Play();
        // Play without a name starts the game itself with no saves written beforehand, which is
        // what makes this a new player.
        Picture picture = play.Window(540, 960).Wait(6f).TakePicture().Run()[0];

        Assert.True(ShowsBoard(picture), "The first level isn't there.");
        Assert.DoesNotContain("[E", play.Output);
    }

    [Fact]
    public void A_shot_is_heard_and_recorded_without_a_sound_device()
    {
        using var play = new Play("fever-test");
        play.Window(270, 480).RecordSound().Wait(3.4f).Click(540f, 1600f).Wait(4f).Click(540f, 1050f).Wait(2f).Run();

        Assert.Contains(play.Sounds, static line => line.Contains("Play_cannonshot"));
        Assert.Contains(play.Sounds, static line => line.Contains("Play_Peg_Hit: peg-"));
        // Skips the 44 bytes of the WAV header. What follows is 16-bit samples, left and right in
        // turn, so half their number divided by 44100 gives the seconds.
        ReadOnlySpan<short> samples = MemoryMarshal.Cast<byte, short>(play.Recording.AsSpan(44));
        // The waits alone make 3.4 + 4 + 2 = 9.4 s; the clicks and the rest of the run may add 0.5
        // to 0.8 s.
        Assert.InRange(samples.Length / 2 / 44100f, 9.9f, 10.2f);
        int peak = 0;
        // The cast comes first because Math.Abs of the short -32768 throws, while as an int it
        // gives 32768.
        foreach (short sample in samples) peak = Math.Max(peak, Math.Abs((int)sample));
        // Full scale is 32767: the lower limit rules out a silent recording, the upper one a peak
        // above about 0.9.
        Assert.InRange(peak, 8000, 29500);
    }

    [Fact]
    public async Task The_game_plays_on_when_the_last_sound_output_goes_or_there_never_was_one()
    {
        if (!TestSoundServer.IsInstalled) return;
        using var server = new TestSoundServer();
        using var play = new Play("demo");
        // The loop below waits until the server lists a stream of the game, so that the output
        // comes and goes while sound is playing. It also ends with the run, or a program that
        // fails early would leave it waiting forever.
        Task run = Task.Run(() => play.Window(270, 480).SoundServer(server).Wait(4f).Run());
        while (!run.IsCompleted && server.Ask("list", "short", "sink-inputs") == "") await Task.Delay(100);
        // Loading the module adds an output and unloading it takes that output away again under
        // the playing game.
        server.Ask("load-module", "module-null-sink");
        await Task.Delay(300);
        server.Ask("unload-module", "module-null-sink");
        await run;

        Assert.DoesNotContain("no sound device", play.Output);
    }

    [Fact]
    public void No_program_is_started_from_the_current_folder()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var play = new Play("demo");
        string impostor = Path.Combine(play.Folder, "pactl"), proof = Path.Combine(play.Folder, "fooled");
        File.WriteAllText(impostor, $"#!/bin/sh\ntouch '{proof}'\n");
        // Without the right to execute it the script could never run, and the test would pass for
        // the wrong reason.
        File.SetUnixFileMode(impostor, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        play.Window(270, 480).Wait(0.5f).Run();
        Assert.False(File.Exists(proof));
    }

    [Fact]
    public void The_same_seed_gives_the_same_board()
    {
        // Each call starts a program of its own, so nothing but the seed can make the two boards
        // alike.
        Assert.Equal(Board(), Board());

        static List<Color> Board()
        {
            using var play = new Play("level002");
            Picture picture = play.Window(270, 480).Wait(2.5f).Click(540f, 1630f).Wait(3.5f).TakePicture().Run()[0];
            // Compares 45 * 45 = 2025 points, 20 units apart, from (90, 600) to (970, 1480). Equal
            // lists need each of them to have exactly the same colour.
            return [.. from x in Enumerable.Range(0, 45) from y in Enumerable.Range(0, 45) select picture.At(90f + x * 20f, 600f + y * 20f)];
        }
    }

    [Fact]
    public void A_returning_player_starts_a_level_from_the_map_and_pauses_it()
    {
        using var play = new Play();
        // The saves have to be there before the start: level000 is done, level001 is open. The run
        // gives six pictures: 0 is the map, 1 the opened level, 2 and 3 are 0.3 s apart in play,
        // and 4 and 5 are 0.3 s apart after Back.
        List<Picture> pictures = play.Window(540, 960)
            .File("persistedData.json", """{"schemaVersion":5,"levels":["level000|False|20000|3|0|False","level001|False|0|0|0|False"]}""")
            .File("services/privacy.json", """{"yearOfBirth":1990}""")
            .Wait(1f).TakePicture()
            .Click(715f, 1670f).Wait(2.5f).TakePicture()
            // Where the level's intro has its button.
            .Click(540f, 1630f).Wait(0.7f)
            // Orvik says two things.
            .Click(540f, 1752f).Wait(0.3f).Click(540f, 1752f).Wait(1f).TakePicture().Wait(0.3f).TakePicture()
            .Back().Wait(0.7f).TakePicture().Wait(0.3f).TakePicture().Run();

        Color level = pictures[0].At(683f, 1679f);
        Assert.True(level.R > 200 && level.B < 100, $"The open level on the map is {level}.");
        Assert.True(ShowsBoard(pictures[1]), "The level didn't open.");
        Assert.True(BucketMoves(pictures[2], pictures[3]), "The level stands still.");
        Assert.False(BucketMoves(pictures[4], pictures[5]), "The level goes on while it is paused.");
        Assert.DoesNotContain("[E", play.Output);
    }

    [Fact]
    public void A_picture_from_the_ad_server_lies_over_everything_unless_it_is_far_too_large()
    {
        // Orange and black lines of two texels each; the other file only says that it has more.
        byte[] picture = Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAABDgAAAAICAIAAACTR9hmAAAAS0lEQVR42u3XMQ0AIADAsAXlOIcDDQSO9pqFVa3Zmh1aa6211lpr/bxHAAAAnzEqAACAUQEAADAqAACAUQEAADAqAACAUQEAALhtA/2GKCD8zBELAAAAAElFTkSuQmCC");
        // A PNG keeps its width in bytes 16 to 19 and its height in 20 to 23, highest byte first.
        // Setting bytes 18 and 22 to 100 adds 100 * 256 = 25600 to each low byte, 56 and 8, which
        // gives the 25656 x 25608 expected in the output. The pixels stay as they were.
        byte[] largePicture = [.. picture];
        (largePicture[18], largePicture[22]) = (100, 100);
        // Port 0 lets the system choose a free port, so the address can only be read after Start.
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        string address = $"http://{server.LocalEndpoint}";
        // The picture that is too large comes first in the list; the game has to report it and
        // still show the other one.
        byte[] ads = Encoding.UTF8.GetBytes($$"""{ "ads": [{ "provider": "fenlow", "payload": { "asset": "{{address}}/large" } }, { "provider": "fenlow", "payload": { "asset": "{{address}}/picture" } }] }""");
        // Not awaited, since it serves until the listener is disposed at the end of the test.
        _ = Serve();
        using var play = new Play("level001");
        Color middle = play.Window(270, 480).File("services.json", $$"""{ "adServer": "{{address}}" }""")
            .File("services/privacy.json", """{ "yearOfBirth": 1990, "usageSharing": true }""").Wait(4f).TakePicture().Run()[0].At(540f, 960f);

        // A pixel of the window covers a line of each colour, and shows both.
        Assert.InRange(middle.R, 120, 135);
        // Red is half of 255 and green half of about 128, the mean of orange and black. One colour
        // alone would give twice that or nothing.
        Assert.InRange(middle.G, 60, 68);
        Assert.Contains("25656 x 25608", play.Output);
        Assert.DoesNotContain("[E", play.Output);

        async Task Serve()
        {
            while (true)
            {
                using TcpClient client = await server.AcceptTcpClientAsync();
                byte[] request = new byte[4096];
                int length = await client.GetStream().ReadAsync(request);
                // "GET /large HTTP/1.1" splits into three words, and the second is the path. A
                // path that isn't a picture gets the list of ads.
                byte[] answer = Encoding.UTF8.GetString(request, 0, length).Split(' ')[1] switch { "/picture" => picture, "/large" => largePicture, _ => ads };
                await client.GetStream().WriteAsync(Encoding.UTF8.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {answer.Length}\r\nConnection: close\r\n\r\n"));
                await client.GetStream().WriteAsync(answer);
            }
        }
    }

    /// <summary>The violet of the empty Fever meter runs along the lower edge of every board, between its marks.</summary>
    private static bool ShowsBoard(Picture picture) => picture.At(400f, 1850f) is { R: < 90, B: < 160 };

    /// <summary>
    /// Compares 96 points along the height of the bucket, from x = 60 to 1010. One that differs is
    /// enough, so both pictures must come from the same run and window.
    /// </summary>
    private static bool BucketMoves(Picture before, Picture after)
    {
        for (float x = 60f; x < 1020f; x += 10f)
            if (before.At(x, 1740f) != after.At(x, 1740f)) return true;
        return false;
    }
}
