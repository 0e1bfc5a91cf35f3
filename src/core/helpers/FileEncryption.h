// A cipher for files: a text becomes the bytes of the file and comes back whole. From any thread.
// At rest: files that are enciphered; saves are plain text.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace FileEncryption {

Result<std::string> Encryption(std::string_view input);
/// Fails for bytes of another key, or cut short.
Result<std::string> Decryption(std::string_view input);

}
