#include "services/logging/NativeLog.h"

#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "services/platform/Device.h"

#include <fstream>
#include <mutex>

static std::ofstream Begin()
{
    std::string path = Storage::PathOf("native.log");
    // A failure has been logged, and there is nothing else to do about it.
    (void)Files::Write(path, "");
    return std::ofstream(path, std::ios::app);
}

void NativeLog::Print(std::string line)
{
    Device::HideId(line);
    static std::mutex lock;
    std::lock_guard guard(lock);
    static std::ofstream& file = *new std::ofstream(Begin()); // open as long as anything may be said
    file << line << std::endl; // flushed, since the last lines before a crash are those that count
}
