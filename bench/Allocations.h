// Counts the benchmarks' memory allocations: frames in which nothing happens should make none.
#pragma once

long CountAllocations(); // since the start of the program
