// The program's standard input and outputs, which may be closed, or lead to a full disk.
#pragma once

namespace StandardStreams {

/// Opens those that were closed when the program was started. Otherwise, the next files that are opened take their
/// places, and whatever is printed ends up there. Reading and printing still fail.
void FillGaps();

/// False if something that was printed for other programs hasn't arrived. Then it says why.
[[nodiscard]] bool HaveArrived();

}
