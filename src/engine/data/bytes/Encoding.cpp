/*
 * Turns bytes into Base64, hex and URL text and back. Base64 is left to OpenSSL, with the padding
 * handled here, while hex and URL encoding share HexDigit and AppendHex. The Base64 and hex
 * decoders are strict and return nothing for malformed text; FromUrl is lenient and copies what it
 * can't decode.
 */
#include "engine/data/bytes/Encoding.h"

#include <algorithm>
#include <cctype>
#include <openssl/evp.h>

static int HexDigit(char c)
{
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

static void AppendHex(std::string& text, char byte, const char* digits)
{
    // A char may be negative, and shifting it as it is would give a negative index.
    text += digits[static_cast<unsigned char>(byte) >> 4];
    text += digits[byte & 15];
}

std::string Encoding::ToBase64(std::string_view bytes)
{
    std::string text(4 * ((bytes.size() + 2) / 3) + 1, '\0'); // one more for the terminating zero
    int size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                               reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    text.resize(static_cast<size_t>(size));
    return text;
}

std::string Encoding::ToUrlBase64(std::string_view bytes)
{
    std::string text = ToBase64(bytes);
    // FromBase64 doesn't undo this form in general: it wants the padding, and + and / in place of
    // - and _.
    std::erase(text, '=');
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    return text;
}

std::optional<std::string> Encoding::FromBase64(std::string_view given)
{
    std::string text(given);
    // Encoded text is often broken into lines. The parameter is unsigned because isspace mustn't
    // get negative values.
    std::erase_if(text, [](unsigned char c) { return std::isspace(c); });
    if (text.empty()) return text;
    size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    // Looks for an equals sign before the padding, where it has no meaning.
    bool isClean = std::find(text.begin(), text.end() - static_cast<long>(padding), '=') ==
                   text.end() - static_cast<long>(padding);
    if (text.size() % 4 != 0 || !isClean) return std::nullopt;

    std::string bytes(text.size() / 4 * 3, '\0');
    int size = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                               reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    if (size < 0) return std::nullopt;
    // OpenSSL decodes padding to zero bytes and counts them. "QUI=" gives 3 bytes, of which 1 is
    // dropped, leaving "AB".
    bytes.resize(static_cast<size_t>(size) - padding);
    return bytes;
}

std::string Encoding::ToHex(std::string_view bytes)
{
    std::string text;
    text.reserve(bytes.size() * 2);
    for (char byte : bytes) AppendHex(text, byte, "0123456789abcdef");
    return text;
}

std::optional<std::string> Encoding::FromHex(std::string_view text)
{
    if (text.size() % 2 != 0) return std::nullopt;
    std::string bytes;
    for (size_t i = 0; i < text.size(); i += 2) {
        int high = HexDigit(text[i]), low = HexDigit(text[i + 1]);
        // HexDigit marks other characters with -1; one of them makes the whole text invalid.
        if (high < 0 || low < 0) return std::nullopt;
        bytes += static_cast<char>(high << 4 | low);
    }
    return bytes;
}

std::string Encoding::ToUrl(std::string_view text)
{
    std::string encoded;
    for (char c : text) {
        // Spelled out instead of using isalnum, which depends on the locale. Other bytes are
        // escaped one by one, so ü in UTF-8 becomes %C3%BC.
        bool isPlain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
                       std::string_view("-_.~").find(c) != std::string_view::npos;
        if (isPlain) {
            encoded += c;
        } else {
            encoded += '%';
            AppendHex(encoded, c, "0123456789ABCDEF");
        }
    }
    return encoded;
}

std::string Encoding::FromUrl(std::string_view text)
{
    // Decoding can't lengthen the text, so this size is enough.
    std::string decoded(text.size(), '\0'); // sized at once, since appending is slow for the megabytes of a save
    size_t size = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        // Both digits must lie within the text. "a%20b+c%" becomes "a b c%": the last percent sign
        // has no digits and stays.
        const bool mayBeByte = text[i] == '%' && i + 2 < text.size();
        const int high = mayBeByte ? HexDigit(text[i + 1]) : -1, low = mayBeByte ? HexDigit(text[i + 2]) : -1;
        const bool isByte = high >= 0 && low >= 0;
        decoded[size++] = isByte ? static_cast<char>(high << 4 | low) : text[i] == '+' ? ' ' : text[i];
        // Skips the two digits; the loop itself steps over the percent sign.
        if (isByte) i += 2;
    }
    decoded.resize(size);
    return decoded;
}
