// Files that nobody could give back to a player, such as the save. Their last written content survives a crash, a power
// cut and a full disk: each file is replaced in one step, and its previous good copy is kept beside it.
//
//     KeptFiles::Write(path, ToJson(save).Write());
//     std::optional<Save> save = KeptFiles::ReadRecord<Save>(path);
//
// May be used from any thread.
#pragma once

#include "engine/data/JsonRecords.h"

#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>

namespace KeptFiles {

/// Writes the file soon, on a separate thread, since a frame can't wait for the disk. If the disk refuses it, it is
/// tried again until it succeeds; of several texts for one file, only the last one is written.
void Write(const std::string& path, std::string text);
/// Deletes the file and its previous copy.
void Delete(const std::string& path);
/// Waits until everything is on the disk. Returns false, and logs it, if the disk refuses some of it, or if nothing is
/// written any more (see Unreadable and Replaced).
bool Finish();
/// Whether the disk has refused a file at the last attempt.
bool IsRefused();
/// Returns the first file that exists but couldn't be read, because it belongs to another user or the disk fails; empty
/// if there is none. From then on nothing is written, since that would replace a file that may still be good.
std::string Unreadable();
/// Returns the first file that was replaced by something other than this program; empty if there is none. A disk may
/// have been mounted after the start, or another game writes to the same folder. The file stays as it is, and nothing
/// is written from then on.
std::string Replaced();
/// Writes nothing from now on, because the files belong to a later version of the program.
void WriteNoMore();
/// Writes all files that still wait, and ends the thread that writes. Called by the engine.
void End();

/// Returns the text of the file's previous copy; empty if there is none.
std::string ReadBefore(const std::string& path);

using Take = std::function<Result<void>(const std::string& text)>;
/// Passes the file's text to `take`; if it isn't accepted, also that of the previous copy. A text that isn't accepted
/// is set aside, see Files::SetAside.
void ReadNewest(const std::string& path, const Take& take);

/// Returns the result of `parse` for the newest text that it accepts; absent if there is none. `parse` returns a
/// Result, like Json::ParseObject.
template <class Parse> auto Read(const std::string& path, Parse parse)
{
    std::optional<std::remove_cvref_t<decltype(*parse(std::declval<const std::string&>()))>> newest;
    ReadNewest(path, [&](const std::string& text) -> Result<void> {
        auto parsed = parse(text);
        if (!parsed) return parsed.Why();
        newest = std::move(*parsed);
        return {};
    });
    return newest;
}
template <class T> std::optional<T> ReadRecord(const std::string& path)
{
    return Read(path, [](const std::string& text) { return ParseRecord<T>(text, KeyMatch::Exact, JsonLimits::Own()); });
}

}
