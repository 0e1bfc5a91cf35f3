// What others call themselves, made fit to be shown and sent.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace PeerNames {

/// Makes the name one line of at most 64 letters, without formatting marks that a label would follow.
std::string Clean(std::string_view name);
/// The name's first bytes, at most so many, and only whole letters.
std::string CutTo(size_t bytes, std::string_view name);
/// As labels mark names; nothing stays nothing.
std::string Colored(const std::string& name);

}
