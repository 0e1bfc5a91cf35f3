/*
 * Encrypts and decrypts with AES through OpenSSL, but does the padding itself, since OpenSSL's own
 * covers fewer kinds. Encrypt pads first and then calls Run; Decrypt calls Run and then checks and
 * removes the padding. Run itself accepts whole blocks and leaves their content alone. Nothing is
 * kept between calls.
 */
#include "engine/data/bytes/Cipher.h"

#include "engine/base/Random.h"

#include <limits>
#include <memory>
#include <openssl/evp.h>

namespace {

constexpr size_t blockBytes = 16;

const EVP_CIPHER* Find(const Cipher::Key& key)
{
    // The vector alone chooses the mode: empty means ECB, 16 bytes mean CBC, and any other length
    // is refused.
    bool isChained = !key.vector.empty();
    if (isChained && key.vector.size() != blockBytes) return nullptr;
    switch (key.key.size()) {
    case 16:
        return isChained ? EVP_aes_128_cbc() : EVP_aes_128_ecb();
    case 24:
        return isChained ? EVP_aes_192_cbc() : EVP_aes_192_ecb();
    case 32:
        return isChained ? EVP_aes_256_cbc() : EVP_aes_256_ecb();
    default:
        return nullptr;
    }
}

/// Encrypts or decrypts whole blocks; the caller handles padding.
Result<std::string> Run(std::string_view bytes, const Cipher::Key& key, bool isEncrypting)
{
    const EVP_CIPHER* cipher = Find(key);
    if (!cipher) return Failure{"the key needs 16, 24 or 32 bytes and its vector 16"};
    // This also catches plain bytes of an odd length with Padding::None, which Pad passes on
    // unchanged.
    if (bytes.size() % blockBytes != 0) return Failure{"the length is no multiple of 16 bytes"};
    // EVP_CipherUpdate takes the length as an int.
    if (bytes.size() > static_cast<size_t>(std::numeric_limits<int>::max())) return Failure{"more than 2 GB"};

    auto data = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // One block more than the input, the room that OpenSSL asks for in general.
    std::string result(bytes.size() + blockBytes, '\0');
    auto* out = reinterpret_cast<unsigned char*>(result.data());
    int size = 0, rest = 0;
    // OpenSSL's padding is on by default. It has to be switched off after the cipher is set and
    // before the first bytes go in, or a second padding would be added or expected.
    bool isDone = EVP_CipherInit_ex(context.get(), cipher, nullptr, data(key.key), data(key.vector), isEncrypting) &&
                  EVP_CIPHER_CTX_set_padding(context.get(), 0) &&
                  EVP_CipherUpdate(context.get(), out, &size, data(bytes), static_cast<int>(bytes.size())) &&
                  EVP_CipherFinal_ex(context.get(), out + size, &rest);
    if (!isDone) return Failure{"the cipher failed"};
    result.resize(static_cast<size_t>(size + rest));
    return result;
}

std::string Pad(std::string_view plain, Cipher::Padding padding)
{
    using enum Cipher::Padding;
    // Between 1 and 16: 20 bytes lack 12, and 32 bytes lack 16. The removable kinds then add a
    // full block, so that there is always a count to read back; Zeros adds nothing in that case.
    size_t missing = blockBytes - plain.size() % blockBytes;
    std::string padded(plain);
    if (padding == None || (padding == Zeros && missing == blockBytes)) return padded;
    padded.append(missing, padding == Pkcs7 ? static_cast<char>(missing) : '\0');
    if (padding == Iso10126) padded.replace(plain.size(), missing, Random::Secret(missing));
    // The last byte holds the count. For 20 bytes, Pkcs7 appends twelve times 0x0C, and AnsiX923
    // eleven zeros and one 0x0C.
    if (padding != Zeros) padded.back() = static_cast<char>(missing);
    return padded;
}

/// Removes the padding. False if it is malformed, which mostly means a wrong key.
bool Unpad(std::string& plain, Cipher::Padding padding)
{
    using enum Cipher::Padding;
    // Zeros stay in the result, as they can't be told from zeros of the data.
    if (padding == None || padding == Zeros) return true;
    if (plain.empty()) return false;
    size_t added = static_cast<unsigned char>(plain.back());
    if (added == 0 || added > blockBytes) return false;
    char filler = padding == Pkcs7 ? plain.back() : '\0';
    // Checks the filler before the count byte. Iso10126 fills with random bytes, so there is
    // nothing to compare.
    for (size_t i = plain.size() - added; padding != Iso10126 && i < plain.size() - 1; ++i)
        if (plain[i] != filler) return false;
    plain.resize(plain.size() - added);
    return true;
}

}

Result<std::string> Cipher::Encrypt(std::string_view plain, Key key, Padding padding)
{
    return Run(Pad(plain, padding), key, true);
}

Result<std::string> Cipher::Decrypt(std::string_view encrypted, Key key, Padding padding)
{
    Result<std::string> plain = Run(encrypted, key, false);
    if (plain && !Unpad(*plain, padding)) return Failure{"the padding is wrong, as after a wrong key"};
    return plain;
}
