#include "services/logs/NativeLog.h"

#include "engine/data/Files.h"
#include "engine/data/Storage.h"

#include <mutex>

void NativeLog::Print(std::string_view line)
{
    static std::mutex lock;
    static bool hasBegun = false;
    std::lock_guard guard(lock);
    std::string path = Storage::PathOf("native.log"), text = std::string(line) + "\n";
    // A failed write has said so in the engine's log, and there is nothing else to do about it.
    (void)(hasBegun ? Files::Append(path, text) : Files::Write(path, text));
    hasBegun = true;
}
