#include "engine/base/program/TimeScope.h"

#include <algorithm>
#include <chrono>
#include <fmt/format.h>
#include <mutex>
#include <thread>

namespace {

struct Stretch
{
    const char* name;
    int thread;
    int depth;
    double began, length; // when the stretch began, and how long it took, in microseconds
};

struct Recording
{
    std::mutex lock;
    std::vector<Stretch> all;
    // measured stretches of the present frame and of the last one, on the thread that started recording
    std::vector<Stretch> frame, lastFrame;
    std::thread::id frameThread;
};
Recording& Get()
{
    static auto* recording = new Recording;
    return *recording;
}

constexpr size_t mostStretches = 1 << 20; // most stretches that are kept: enough for some minutes

double Now()
{
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

thread_local int t_depth = 0;
int ThreadNumber()
{
    static std::atomic<int> last = 0;
    thread_local const int number = ++last;
    return number;
}

}

void TimeScopes::SetRecording(bool isOn)
{
    std::lock_guard guard(Get().lock);
    if (isOn) {
        Get().all.clear();
        Get().frame.clear();
        Get().lastFrame.clear();
        Get().frameThread = std::this_thread::get_id();
    }
    isRecording = isOn;
}

void TimeScope::Begin(const char* name)
{
    m_name = name;
    ++t_depth;
    m_beganAt = Now();
}

void TimeScope::End()
{
    Stretch stretch{m_name, ThreadNumber(), --t_depth, m_beganAt, Now() - m_beganAt};
    Recording& recording = Get();
    std::lock_guard guard(recording.lock);
    if (recording.all.size() < mostStretches) recording.all.push_back(stretch);
    if (std::this_thread::get_id() != recording.frameThread) return;
    recording.frame.push_back(stretch);
    if (stretch.depth > 0) return;
    recording.lastFrame.swap(recording.frame);
    recording.frame.clear();
}

std::vector<TimeScopes::Line> TimeScopes::LastFrame()
{
    std::lock_guard guard(Get().lock);
    std::vector<Stretch> stretches = Get().lastFrame;
    std::ranges::stable_sort(stretches, {}, &Stretch::began);
    std::vector<Line> lines;
    std::vector<size_t> around; // indexes of the lines for the stretches that contain the current one, outermost first
    for (const Stretch& stretch : stretches) {
        around.resize(static_cast<size_t>(stretch.depth));
        size_t at = around.empty() ? 0 : around.back() + 1;
        // Measured stretches of time with the same name, inside the same outer stretch, are added up in one line.
        while (at < lines.size() && lines[at].depth >= stretch.depth &&
               (lines[at].depth > stretch.depth || lines[at].name != stretch.name))
            ++at;
        if (at == lines.size() || lines[at].depth < stretch.depth)
            lines.insert(lines.begin() + static_cast<ptrdiff_t>(at), {stretch.name, stretch.depth});
        ++lines[at].count;
        lines[at].milliseconds += stretch.length / 1000.0;
        around.push_back(at);
    }
    return lines;
}

std::string TimeScopes::Trace()
{
    std::lock_guard guard(Get().lock);
    std::string events;
    for (const Stretch& stretch : Get().all)
        events += fmt::format("{}\n{{\"name\":\"{}\",\"ph\":\"X\",\"ts\":{:.1f},\"dur\":{:.1f},\"pid\":1,\"tid\":{}}}",
                              events.empty() ? "" : ",", stretch.name, stretch.began, stretch.length, stretch.thread);
    return "{\"traceEvents\":[" + events + "\n]}\n";
}
