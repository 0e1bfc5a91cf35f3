// Files that nobody can give back to a player, such as the saved progress. What was kept before survives a crash, a
// power cut and a full disk: each file is replaced in one step, and its last good copy lies beside it.
//
//     KeptFiles::Write(path, ToJson(save).Write());
//     std::optional<Save> save = KeptFiles::ReadRecord<Save>(path);
//
// From any thread.
#pragma once

#include "engine/data/JsonRecords.h"

#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>

namespace KeptFiles {

/// Soon, by a thread of its own, since a frame can't wait for the disk. What the disk refuses is tried again until it
/// takes it; of several texts for one file the last one counts.
void Write(const std::string& path, std::string text);
/// With the copy from before.
void Delete(const std::string& path);
/// Returns once all of that lies on the disk; false, and logged, when it refuses some, or nothing is written any more.
bool Finish();
/// The disk has refused some when it was asked last.
bool IsRefused();
/// The first file that was there and couldn't be read, since it belongs to somebody else or the disk fails; empty where
/// there was none. From then on nothing is written, for that would take the place of what may only need its owner.
std::string Unreadable();
/// The first file in whose place another one lies than this program has read or written; empty where there was none.
/// Its disk may have come after the program had begun, or another game writes to the same folder. It stays as it is,
/// and nothing is written from then on.
std::string Replaced();
/// Finishes and joins the thread. For the engine.
void End();

/// The copy from before as it is; empty where there is none.
std::string ReadBefore(const std::string& path);

using Take = std::function<Result<void>(const std::string& text)>;
/// Offers the file, then the copy from before. What was read and isn't taken is set aside, see Files::SetAside.
void ReadNewest(const std::string& path, const Take& take);

/// What the parser makes of the newest text that it understands, a Result such as Json::ParseObject gives. Nothing when
/// there is none.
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
