// Writes an alliance's name with its tag: "[OAK] Oak Street Wrestlers". Also contains the texts by which servers mark
// special alliances.
#pragma once

#include "engine/data/Texts.h"

#include <string>
#include <string_view>

namespace ClanTitle {

/// Prefix of the names of clans that were made for an event's group of strangers.
inline constexpr std::string_view ofStrangers = "COOP_";
/// This text in a clan's attribute "extras" means that every member may start events.
inline constexpr std::string_view membersStartEvents = "nobody leads";
inline bool IsOfStrangers(std::string_view name) { return name.starts_with(ofStrangers); }

/// Returns the name that players see.
inline std::string NameOf(const std::string& name)
{
    return IsOfStrangers(name) ? Texts::Get("k_ALLIANCE_STRANGERS") : name;
}
/// Returns the clan's tag and name for a label without markup; only the name if the tag isn't known.
inline std::string Of(const std::string& tag, const std::string& name)
{
    return tag.empty() || IsOfStrangers(name) ? NameOf(name) : "[" + tag + "] " + name;
}

}
