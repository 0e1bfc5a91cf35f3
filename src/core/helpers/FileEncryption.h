// Encrypts texts for files, and decrypts them. Callable from any thread.
// At rest: encrypted files; saves are plain text.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace FileEncryption {

Result<std::string> Encryption(std::string_view input);
/// Fails for bytes of another key, or cut short.
Result<std::string> Decryption(std::string_view input);

}
