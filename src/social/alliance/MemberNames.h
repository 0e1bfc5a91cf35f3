// What members of an alliance do together is noted under the name that each had when he began, and stays so: whoever
// takes another name is found there by all that he was called.
#pragma once

#include <algorithm>
#include <functional>
#include <string>

namespace MemberNames {

/// Tells whether another name is his, too.
std::function<bool(const std::string&)> Of(const std::string& userName);

/// By which of those names he is known there; by the one that he has where he is none of them.
template <class Names> std::string Among(const Names& names, const std::string& userName)
{
    const auto known = std::ranges::find_if(names, Of(userName));
    return known == std::ranges::end(names) ? userName : *known;
}

}
