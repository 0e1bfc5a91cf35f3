// The device's own log, for developers: on a desktop the standard error stream. From any thread.
#pragma once

#include <string>

namespace NativeLog {

void Print(std::string line);

}
