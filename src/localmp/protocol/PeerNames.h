// Makes the names that other players have chosen fit to be shown and sent.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace PeerNames {

/// Makes the name one line of at most 64 letters, without formatting marks that a label would follow.
std::string Clean(std::string_view name);
/// Returns the beginning of the name, with at most this number of bytes. No letter is cut in two.
std::string CutTo(size_t bytes, std::string_view name);
/// Adds the tags by which labels colour names; an empty name stays empty.
std::string Colored(const std::string& name);

}
