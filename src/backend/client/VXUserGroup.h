// What users can be in together, a clan or a faction.
#pragma once

#include "engine/data/Json.h"

#include <memory>
#include <string>

class VXUser;

// At rest: clans and factions.
class VXUserGroup
{
public:
    virtual ~VXUserGroup() = default;

    /// Null for a kind that is none of the two.
    static std::shared_ptr<VXUserGroup> Read(const std::string&, const Json&, VXUser&) { return nullptr; }
};
