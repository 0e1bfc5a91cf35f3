// Encrypts texts for files, and decrypts them. Callable from any thread.
// At rest: encrypted files; saves are plain text.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace FileEncryption {

Result<std::string> Encryption(std::string_view input);
/// Fails if the bytes were encrypted with another key, or are incomplete.
Result<std::string> Decryption(std::string_view input);

}
