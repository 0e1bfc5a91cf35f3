#include "services/logging/NativeLog.h"

#include "services/platform/Device.h"

#include <cstdio>

void NativeLog::Print(std::string line)
{
    Device::HideId(line);
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr); // in one go, so that threads don't mix their lines
}
