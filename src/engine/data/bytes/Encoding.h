// Bytes as plain text and back.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Encoding {

/// Returns the bytes as a single line of Base64, with "=" at its end if needed.
std::string ToBase64(std::string_view bytes);
/// Returns the bytes as Base64 for web addresses: "-" and "_" in place of "+" and "/", and no "=".
std::string ToUrlBase64(std::string_view bytes);
/// Decodes a text, in which white space is allowed anywhere.
std::optional<std::string> FromBase64(std::string_view text);

std::string ToHex(std::string_view bytes); // in lower case
std::optional<std::string> FromHex(std::string_view text);

/// Encodes a text for addresses and form fields: everything but letters, digits and "-_.~" becomes %XX.
std::string ToUrl(std::string_view text);
/// Decodes a form field or a part of an address, in which a plus is a space. Invalid sequences stay unchanged.
std::string FromUrl(std::string_view text);

}
