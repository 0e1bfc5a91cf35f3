// Counts what the benchmarks take from the heap: frames at rest should take nothing.
#pragma once

long CountAllocations(); // since the start of the program
