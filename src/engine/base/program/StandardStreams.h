// The program's standard input and outputs, which may be closed, or lead to a full disk.
#pragma once

namespace StandardStreams {

/// Opens the streams that were closed when the program was started. Otherwise, the next files that are opened would
/// take their places, and receive whatever is printed. Reading and printing still fail.
void FillGaps();

/// False if some of the printed output was lost, for example on a full disk. Then it also prints the reason.
[[nodiscard]] bool HaveArrived();

}
