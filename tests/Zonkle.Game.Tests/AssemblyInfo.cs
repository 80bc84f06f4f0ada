// One host runs at a time in a process.
[assembly: Xunit.CollectionBehavior(DisableTestParallelization = true)]
