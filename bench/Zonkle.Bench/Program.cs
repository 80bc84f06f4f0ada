using BenchmarkDotNet.Running;
using Zonkle.Bench;

if (args is ["--physics"])
    PhysicsBenchmarks.PrintFigures();
else
    BenchmarkSwitcher.FromAssembly(typeof(PhysicsBenchmarks).Assembly).Run(args);
