#include "engine/data/KeptFiles.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <thread>

constexpr std::chrono::seconds betweenTries{10};

namespace KeptFiles {
namespace {

struct State
{
    // locked before `lock`; only one thread writes at a time, so that the newest text is written last
    std::mutex writing;
    std::mutex lock;
    std::condition_variable hasChanged;
    std::map<std::string, std::string> waiting; // texts to be written, by path
    std::set<std::string> inHand;               // paths of the files that are being written
    std::map<std::string, size_t> known;        // hashes of the texts that this program last read or wrote, by path
    // the first file that couldn't be read, and the first one that another program has replaced; empty: none
    std::string unreadable, replaced;
    bool isLeftToOthers = false; // see KeptFiles::WriteNoMore
    bool IsOver() const { return isLeftToOthers || !unreadable.empty() || !replaced.empty(); }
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

/// Whether the file doesn't exist. False if it lies in a folder that the user may not enter.
bool IsAbsent(const std::string& path)
{
    std::error_code ignored;
    const std::filesystem::file_type type = std::filesystem::status(path, ignored).type();
    return type == std::filesystem::file_type::not_found || type == std::filesystem::file_type::directory;
}

/// Stops all writing. `reason` is what Unreadable or Replaced returns from now on; it receives the path.
void Stop(std::string& reason, const std::string& path, const std::string& problem)
{
    Log::Error("Nothing is written any more: " + problem);
    std::lock_guard guard(Get().lock);
    if (reason.empty()) reason = path;
}

void RememberText(const std::string& path, const std::string& text)
{
    std::lock_guard guard(Get().lock);
    Get().known[path] = std::hash<std::string>()(text);
}
/// Whether the file's text has changed since this program read or wrote it: by another program, or because a disk was
/// mounted.
bool IsOfOthers(const std::string& path, const std::string& text)
{
    std::lock_guard guard(Get().lock);
    const auto known = Get().known.find(path);
    return known != Get().known.end() && known->second != std::hash<std::string>()(text);
}
bool IsOver()
{
    std::lock_guard guard(Get().lock);
    return Get().IsOver();
}

/// Writes the file's old text into its copy, or the new one if there is no file yet, and then the new text into the
/// file. False if the disk refuses it.
bool Replace(const std::string& path, const std::string& text)
{
    if (IsOver()) return true;
    Result<std::string> before = Files::Read(path);
    if (before && IsOfOthers(path, *before)) {
        Stop(Get().replaced, path, path + " has been replaced by others");
        return true;
    }
    if (!Files::Write(CopyOf(path), std::move(before).ValueOr(text)) || !Files::Write(path, text)) return false;
    RememberText(path, text);
    return true;
}

/// If the file has text to be written, waits until it is on the disk. Returns the text if the disk refuses it.
std::optional<std::string> FinishThat(const std::string& path)
{
    State& state = Get();
    std::unique_lock lock(state.lock);
    if (!state.waiting.contains(path) && !state.inHand.contains(path)) return std::nullopt;
    lock.unlock();
    KeptFiles::Finish();
    lock.lock();
    const auto refused = state.waiting.find(path);
    return refused == state.waiting.end() ? std::nullopt : std::optional(refused->second);
}

void RunWriter()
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
    if (state.IsOver()) return;
    state.waiting.insert_or_assign(path, std::move(text));
    if (!state.thread.joinable()) state.thread = std::thread(RunWriter);
    state.hasChanged.notify_one();
}

void KeptFiles::Delete(const std::string& path)
{
    State& state = Get();
    std::unique_lock turn(state.writing, std::defer_lock);
    std::unique_lock lock(state.lock);
    if (state.inHand.contains(path)) { // a file can't be deleted while it is being written
        lock.unlock();
        turn.lock();
        lock.lock();
    }
    if (state.IsOver()) return;
    state.waiting.erase(path);
    lock.unlock();
    // the copy first: if only the file were gone, the copy would replace it
    for (const std::string& copy : {CopyOf(path), path}) Files::Delete(copy);
}

bool KeptFiles::Finish()
{
    State& state = Get();
    std::lock_guard turn(state.writing);
    std::map<std::string, std::string> texts;
    {
        std::lock_guard guard(state.lock);
        texts.swap(state.waiting);
        for (const auto& [path, text] : texts) state.inHand.insert(path);
    }
    std::erase_if(texts, [](const auto& text) { return Replace(text.first, text.second); });
    bool isDone = texts.empty();
    state.isRefused = !isDone;
    std::lock_guard guard(state.lock);
    state.inHand.clear();
    if (state.IsOver()) return false;
    state.waiting.merge(texts); // the refused texts wait again, unless there are newer ones
    return isDone;
}

bool KeptFiles::IsRefused() { return Get().isRefused; }

std::string KeptFiles::Unreadable()
{
    std::lock_guard guard(Get().lock);
    return Get().unreadable;
}
std::string KeptFiles::Replaced()
{
    std::lock_guard guard(Get().lock);
    return Get().replaced;
}

void KeptFiles::WriteNoMore()
{
    std::lock_guard guard(Get().lock);
    Get().isLeftToOthers = true;
}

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
    if (const std::optional<std::string> refused = FinishThat(path); refused && take(*refused)) return;
    // remembers the file as empty: if it doesn't exist now, a text that appears there later comes from another program
    RememberText(path, {});
    for (const std::string& copy : {path, CopyOf(path)}) {
        if (IsAbsent(copy)) continue;
        Result<std::string> text = Files::Read(copy);
        if (!text) return Stop(Get().unreadable, copy, text.Error());
        RememberText(path, *text);
        if (Result<void> taken = take(*text); !taken) {
            Files::SetAside(copy, taken.Error());
            continue;
        }
        // restores the file from its copy; if this fails, it is logged, and the copy is read again next time
        if (copy != path) (void)Files::Write(path, *text);
        return;
    }
}
