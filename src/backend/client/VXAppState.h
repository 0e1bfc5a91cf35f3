// What a user has stored at the backend: texts by their keys, under the name of a version.
#pragma once

#include "engine/base/Fields.h"
#include "engine/data/Json.h"

#include <memory>
#include <string>
#include <vector>

class VXUser;

struct VXAppStateEntry
{
    std::string key;
    std::string value;
    std::string last_modified; // in the backend's form of dates

    void Describe(Fields& f);
};

struct VXAppState
{
    std::shared_ptr<VXUser> owner;
    std::string version;
    std::vector<VXAppStateEntry> entries;

    /// Null when there is none.
    const VXAppStateEntry* Find(std::string_view key) const;
};
