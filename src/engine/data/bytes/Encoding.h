// Bytes as plain text and back.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Encoding {

/// With "=" at its end where needed, in one line.
std::string ToBase64(std::string_view bytes);
/// As addresses may have it: "-" and "_" in place of "+" and "/", and no "=".
std::string ToUrlBase64(std::string_view bytes);
/// White space is allowed anywhere.
std::optional<std::string> FromBase64(std::string_view text);

std::string ToHex(std::string_view bytes); // lower case
std::optional<std::string> FromHex(std::string_view text);

/// For addresses and form fields: everything but letters, digits and "-_.~" becomes %XX.
std::string ToUrl(std::string_view text);
/// Of a form field or a part of a path: a plus is a space there. What isn't written that way stays as it is.
std::string FromUrl(std::string_view text);

}
