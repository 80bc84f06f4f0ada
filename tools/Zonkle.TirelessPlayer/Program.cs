using Zonkle.TirelessPlayer;

using var game = new QuietGame(int.Parse(args[1]));
if (args[0] == "walk") Walk.Play(game); else BoardGame.Play(game);
foreach (string line in game.Diary) Console.WriteLine(line);
foreach (string find in game.Finds) Console.WriteLine("!! " + find);
