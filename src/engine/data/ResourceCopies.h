// One file of several packages: what a later one gets wrong, an earlier one still has.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Resources {

/// The bytes of each copy, those of the latest package first, until one serves. False where none does.
bool AnyCopy(std::string_view pathWithEnding, const std::function<bool(std::string bytes)>& serves);

}
