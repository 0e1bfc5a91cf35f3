// What members of an alliance do together is stored under the user name that each member had at the start. A member who
// takes another name later is therefore looked up by all of their names.
#pragma once

#include <algorithm>
#include <functional>
#include <string>

class QV_Clan;

namespace MemberNames {

/// Returns a function that tells whether a name is, or once was, that of this user.
std::function<bool(const std::string&)> NameMatcherFor(const std::string& userName);

/// Returns the one of `names` that belongs to the user; if there is none, the user's current name.
template <class Names> std::string NameAmong(const Names& names, const std::string& userName)
{
    const auto known = std::ranges::find_if(names, NameMatcherFor(userName));
    return known == std::ranges::end(names) ? userName : *known;
}

/// Whether the user is no longer in the alliance. False if its members aren't known.
bool HasLeft(const QV_Clan* clan, const std::string& userName);

}
