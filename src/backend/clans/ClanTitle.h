// How an alliance is written out: "[OAK] Oak Street Wrestlers".
#pragma once

#include <string>

namespace ClanTitle {

/// For a label without markup. Only the name, where the tag isn't known.
inline std::string Of(const std::string& tag, const std::string& name)
{
    return tag.empty() ? name : "[" + tag + "] " + name;
}

}
