using BenchmarkDotNet.Running;
using Zonkle.Bench;

// These print their figures within seconds; everything else goes to BenchmarkDotNet.
if (args is ["--physics"]) PhysicsBenchmarks.PrintFigures();
else if (args is ["--sprites"]) DrawingFigures.Run();
else if (args is ["--play", ..]) PlayFigures.Run(args.Length > 1 ? args[1] : "810x1080");
else if (args is ["--board"]) BoardFrames.Run();
else if (args is ["--sound"]) SoundFigures.Run();
else BenchmarkSwitcher.FromAssembly(typeof(PhysicsBenchmarks).Assembly).Run(args);
