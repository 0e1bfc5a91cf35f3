#include "engine/data/KeptFiles.h"

#include "engine/data/Files.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

constexpr std::chrono::seconds betweenTries{10};

namespace KeptFiles {
namespace {

struct State
{
    std::mutex writing; // taken first; one thread writes at a time, so that the newest text comes last
    std::mutex lock;
    std::condition_variable hasChanged;
    std::map<std::string, std::string> waiting; // texts by their paths
    std::thread thread;
    bool isEnding = false;
    std::atomic<bool> isRefused = false;
};
State& Get()
{
    static auto* state = new State;
    return *state;
}

std::string CopyOf(const std::string& path) { return path + ".previous"; }

/// There are two from the first time on.
bool Replace(const std::string& path, const std::string& text)
{
    std::string before = Files::Exists(path) ? Files::Read(path).ValueOr(text) : text;
    return Files::Write(CopyOf(path), before) && Files::Write(path, text);
}

void WriteWhatComes()
{
    State& state = Get();
    std::unique_lock lock(state.lock);
    while (!state.isEnding) {
        state.hasChanged.wait(lock, [&] { return state.isEnding || !state.waiting.empty(); });
        lock.unlock();
        bool isDone = KeptFiles::Finish();
        lock.lock();
        if (!isDone) state.hasChanged.wait_for(lock, betweenTries, [&] { return state.isEnding; });
    }
}

}
}

void KeptFiles::Write(const std::string& path, std::string text)
{
    State& state = Get();
    std::lock_guard guard(state.lock);
    state.waiting.insert_or_assign(path, std::move(text));
    if (!state.thread.joinable()) state.thread = std::thread(WriteWhatComes);
    state.hasChanged.notify_one();
}

void KeptFiles::Delete(const std::string& path)
{
    Finish();
    for (const std::string& copy : {path, CopyOf(path)}) Files::Delete(copy);
}

bool KeptFiles::Finish()
{
    State& state = Get();
    std::lock_guard turn(state.writing);
    std::map<std::string, std::string> texts;
    {
        std::lock_guard guard(state.lock);
        texts.swap(state.waiting);
    }
    std::erase_if(texts, [](const auto& text) { return Replace(text.first, text.second); });
    bool isDone = texts.empty();
    state.isRefused = !isDone;
    std::lock_guard guard(state.lock);
    state.waiting.merge(texts); // a newer text stays
    return isDone;
}

bool KeptFiles::IsRefused() { return Get().isRefused; }

void KeptFiles::End()
{
    State& state = Get();
    {
        std::lock_guard guard(state.lock);
        state.isEnding = true;
    }
    state.hasChanged.notify_all();
    if (state.thread.joinable()) state.thread.join();
    state.isEnding = false;
    Finish();
}

std::string KeptFiles::ReadBefore(const std::string& path)
{
    return Files::Exists(CopyOf(path)) ? Files::Read(CopyOf(path)).ValueOr({}) : std::string();
}

void KeptFiles::ReadNewest(const std::string& path, const Take& take)
{
    Finish();
    for (const std::string& copy : {path, CopyOf(path)}) {
        if (!Files::Exists(copy)) continue;
        Result<std::string> text = Files::Read(copy);
        Result<void> taken = text ? take(*text) : text.Why();
        if (!taken) {
            Files::SetAside(copy, taken.Error());
            continue;
        }
        if (copy != path) (void)Files::Write(path, *text); // a failure is logged; the copy serves again
        return;
    }
}
