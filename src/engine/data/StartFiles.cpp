#include "engine/data/StartFiles.h"

#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"

#include <atomic>
#include <mutex>
#include <set>
#include <thread>
#include <utility>
#include <vector>

namespace StartFiles {
namespace {

constexpr const char* listName = "start-files.txt";
constexpr int sideBySide = 8; // threads that read files; they mostly wait for the disk

struct Notes
{
    bool areTaken = false;
    std::vector<std::string> files; // full paths of the files that this start has read, in order
    std::set<std::string> known;
};

struct State
{
    // full paths of the files that the game's last start has read; never changes while threads read them
    std::vector<std::string> last;
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> readers;
    std::mutex lock; // held while the notes about read files are used
    Notes notes;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

void ReadAhead(const std::stop_token& stop)
{
    State& state = Get();
    for (size_t i; !stop.stop_requested() && (i = state.next++) < state.last.size();) (void)Files::Read(state.last[i]);
}

}
}

void StartFiles::Begin()
{
    State& state = Get();
    state.last = Text::SplitWithoutEmpty(Storage::Read(listName).ValueOr(""), "\n");
    state.next = 0;
    for (int i = 0; i < sideBySide && !state.last.empty(); ++i) state.readers.emplace_back(ReadAhead);
    std::lock_guard guard(state.lock);
    state.notes = {.areTaken = true};
}

void StartFiles::AddFile(const std::string& path)
{
    State& state = Get();
    std::lock_guard guard(state.lock);
    if (state.notes.areTaken && state.notes.known.insert(path).second) state.notes.files.push_back(path);
}

void StartFiles::SaveList()
{
    State& state = Get();
    Notes notes;
    {
        std::lock_guard guard(state.lock);
        // takes the notes out first, so that threads that read files needn't wait while they are written
        std::swap(notes, state.notes);
    }
    if (notes.areTaken && notes.files != state.last)
        (void)Storage::Write(listName, Text::Join(notes.files, "\n")); // a failure is logged
}

void StartFiles::End() { Get().readers.clear(); }
