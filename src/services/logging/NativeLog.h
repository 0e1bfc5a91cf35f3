// The device's own log, which a player never sees: on a desktop the file "native.log" in the data folder, begun afresh
// by every run. From any thread.
#pragma once

#include <string>

namespace NativeLog {

void Print(std::string line);

}
