// AES with keys of 16, 24 or 32 bytes. Keys are settings; none stands in the code.
#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace Cipher {

/// What fills the last block of the encrypted bytes. Only Pkcs7, AnsiX923 and Iso10126 can be removed again.
enum class Padding : int
{
    None,
    Pkcs7,
    Zeros,
    AnsiX923,
    Iso10126
};

struct Key
{
    std::string_view key;
    std::string_view vector; // 16 bytes for chained blocks (CBC); empty: each block on its own (ECB)
};

Result<std::string> Encrypt(std::string_view plain, Key key, Padding padding = Padding::Pkcs7);
Result<std::string> Decrypt(std::string_view encrypted, Key key, Padding padding = Padding::Pkcs7);

}
