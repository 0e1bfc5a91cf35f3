// Counts the benchmarks' memory allocations: frames in which nothing happens should make none.
#pragma once

long CountAllocations(); // Returns how often the program has allocated memory since its start.
