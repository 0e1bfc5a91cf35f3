// What a user or a group has stored at the backend: texts by their keys, under the name of a version.
#pragma once

#include "engine/base/Fields.h"
#include "engine/data/Json.h"

#include <memory>
#include <string>
#include <vector>

class VXUser;
class VXUserGroup;

struct VXAppStateEntry
{
    std::string key;
    std::string value;
    std::string last_modified; // when the text was last written, in the backend's format for dates

    void Describe(Fields& f);
};

struct StoredEntries
{
    std::string version;
    std::vector<VXAppStateEntry> entries;

    /// Returns the entry with this key; null if there is none.
    const VXAppStateEntry* Find(std::string_view key) const;
};

struct VXAppState : StoredEntries
{
    // if the answer to a request for stored texts got lost, the request is repeated after so many seconds
    static constexpr double pauseAfterLoss = 30.0;

    std::shared_ptr<VXUser> owner;
};

struct VXGroupState : StoredEntries
{
    std::shared_ptr<VXUserGroup> owner;
};
