/*
 * Computes digests with OpenSSL and checksums with zlib. Make and MakeKeyed do the work for bytes
 * in memory, and the public functions choose the algorithm; files go through a digest state in
 * pieces, so that their size doesn't matter for memory. An algorithm that OpenSSL doesn't provide
 * is an assertion, while an unreadable file is a failure for the caller to handle.
 */
#include "engine/data/bytes/Digest.h"

#include "engine/base/program/Log.h"

#include <fstream>
#include <memory>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

static std::string Make(const EVP_MD* kind, std::string_view bytes)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    int isDone = EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr);
    ASSERT(isDone == 1, "the digest is missing from this machine's OpenSSL");
    // The size is passed along because a digest may contain zero bytes, at which a plain C string
    // would end.
    return {reinterpret_cast<char*>(digest), size};
}

static std::string MakeKeyed(const EVP_MD* kind, std::string_view bytes, std::string_view key)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    // HMAC returns a pointer to the digest, or null if it failed.
    const void* isDone = HMAC(kind, key.data(), static_cast<int>(key.size()),
                              reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest, &size);
    ASSERT(isDone, "the digest is missing from this machine's OpenSSL");
    return {reinterpret_cast<char*>(digest), size};
}

std::string Digest::Md5(std::string_view bytes) { return Make(EVP_md5(), bytes); }
std::string Digest::Sha1(std::string_view bytes) { return Make(EVP_sha1(), bytes); }
std::string Digest::Sha256(std::string_view bytes) { return Make(EVP_sha256(), bytes); }

Result<std::string> Digest::Sha256OfFile(const std::string& path)
{
    constexpr size_t atOnce = 64 << 10;
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> state(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(state.get(), EVP_sha256(), nullptr);
    std::ifstream file(path, std::ios::binary);
    std::string bytes(atOnce, '\0');
    // The last, shorter read sets the stream's fail state but still delivers bytes, hence the
    // second condition. A file of 150000 bytes comes as 65536, 65536 and 18928.
    while (file.read(bytes.data(), atOnce) || file.gcount() > 0)
        EVP_DigestUpdate(state.get(), bytes.data(), static_cast<size_t>(file.gcount()));
    // Only the end of the file is a good reason to stop. A file that couldn't be opened never gets
    // there and fails here as well.
    if (!file.eof()) return Failure{path + ": can't be read"};
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(state.get(), digest, &size);
    return std::string(reinterpret_cast<char*>(digest), size);
}

std::string Digest::HmacSha1(std::string_view bytes, std::string_view key) { return MakeKeyed(EVP_sha1(), bytes, key); }
std::string Digest::HmacSha256(std::string_view bytes, std::string_view key)
{
    return MakeKeyed(EVP_sha256(), bytes, key);
}

// Uses PBKDF2 with HMAC-SHA-256. The salt isn't part of the result, so the caller has to keep it
// to get the same hash again.
std::string Digest::OfPassword(std::string_view password, std::string_view salt)
{
    // Another number gives other hashes, so changing it invalidates those that are stored.
    constexpr int rounds = 50'000;
    unsigned char digest[32];
    const int isDone = PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                                         reinterpret_cast<const unsigned char*>(salt.data()),
                                         static_cast<int>(salt.size()), rounds, EVP_sha256(), sizeof digest, digest);
    ASSERT(isDone == 1, "the digest is missing from this machine's OpenSSL");
    return {reinterpret_cast<char*>(digest), sizeof digest};
}

uint32_t Digest::Crc32(std::string_view bytes)
{
    // crc32_z takes the length as a size_t, where crc32 would cut it to 32 bits. Empty input gives
    // 0.
    return static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size()));
}
