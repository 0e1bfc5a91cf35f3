#include "core/helpers/BootTimeline.h"

#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Log.h"
#include "engine/data/StartFiles.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "services/platform/DeviceInfoManager.h"

#include <fstream>
#include <malloc.h>
#include <unistd.h>

namespace {

constexpr const char* tag = "[BootTimeline]";
constexpr const char* logFileName = "boot-timeline.log";
constexpr size_t largestLog = 262'144;

struct State
{
    bool isDone = false;
    double last = 0.0;
    int count = 0;
    std::string summary;
    Connection sceneLoaded;
};
State& Get()
{
    static State& state = *new State;
    return state;
}

double ToMB(uint64_t bytes) { return static_cast<double>(bytes) / 1'048'576.0; }

struct Memory
{
    uint64_t resident = 0, reserved = 0, heapUsed = 0, heap = 0;
};
Memory ReadMemory()
{
    uint64_t pages = 0, residentPages = 0, page = static_cast<uint64_t>(sysconf(_SC_PAGESIZE));
    std::ifstream("/proc/self/statm") >> pages >> residentPages;
    struct mallinfo2 heap = mallinfo2();
    return {residentPages * page, pages * page, heap.uordblks + heap.hblkhd, heap.arena + heap.hblkhd};
}

/// Writes a line to the log. Players' builds write no log: there, the measurement is only in "boot-timeline.log".
void Print(const std::string& line)
{
    if constexpr (Engine::isDevelopmentBuild) Log::Info(line);
}

/// Adds a start's measurements to the file. If the file has become too long, its older half is removed.
void AppendToFile(const std::string& block)
{
    std::string log = Storage::Read(logFileName).ValueOr("");
    if (log.size() > largestLog) log.erase(0, log.size() / 2);
    (void)Storage::Write(logFileName, log + block + "\n\n"); // Write itself logs a failure
}

}

void BootTimeline::Start()
{
    Get() = {};
    Get().sceneLoaded = Scenes::Loaded().Connect([](Scene& scene, LoadMode mode) {
        Mark("scene_loaded:" + scene.Name() + (mode == LoadMode::Additive ? "(+)" : ""));
    });
    Mark("before_first_scene");
}

void BootTimeline::Mark(std::string_view milestone)
{
    State& state = Get();
    if (state.isDone) return;
    double now = Time::RealSinceStart(), step = now - std::exchange(state.last, now);
    Memory memory = ReadMemory();
    std::string line = Text::Format("#{0:00} {1,-32} t={2,8:F3}s dt={3,7:F3}s alloc={4,7:F1}MB reserved={5,7:F1}MB "
                                    "heap={6,6:F1}/{7,6:F1}MB frame={8}",
                                    ++state.count, milestone, now, step, ToMB(memory.resident), ToMB(memory.reserved),
                                    ToMB(memory.heapUsed), ToMB(memory.heap), Time::FrameCount());
    state.summary += line + "\n";
    Print(std::string(tag) + " " + line);
}

void BootTimeline::Complete(std::string_view milestone)
{
    State& state = Get();
    if (state.isDone) return;
    Mark(milestone);
    state.isDone = true;
    state.sceneLoaded.Disconnect();
    std::string block = Text::Format(
        "{0} SUMMARY marks={1} total={2:F3}s device={3} os={4} ram={5}MB app={6} utc={7:yyyy-MM-dd HH:mm:ss}\n{8}", tag,
        state.count, state.last, DeviceInfoManager::GetDeviceModel(), DeviceInfoManager::GetDeviceOSVersion(),
        static_cast<int>(ToMB(static_cast<uint64_t>(sysconf(_SC_PHYS_PAGES) * sysconf(_SC_PAGESIZE)))),
        DeviceInfoManager::GetBuildVersion(), DateTime::UtcNow(), state.summary);
    Print(block);
    ThreadPool::Run([block] { // a frame can't wait for the disk
        AppendToFile(block);
        StartFiles::SaveList();
    });
}
