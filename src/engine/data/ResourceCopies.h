// All copies of one file in several packages: if a later one is damaged, an earlier one may serve.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace Resources {

/// Passes the bytes of each copy to `serves`, those of the latest package first, until it returns true. False if it
/// never does.
bool AnyCopy(std::string_view pathWithEnding, const std::function<bool(std::string bytes)>& serves);

}
