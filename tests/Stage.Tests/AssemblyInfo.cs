// There is one world in a process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
