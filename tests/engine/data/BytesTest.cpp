/*
 * Checks the byte tools in three ways: by going there and back, by comparing with published
 * results, and by feeding them broken input, which has to come back as an error. The compression
 * methods share one table of pack and unpack functions, so each goes through the same cases.
 * Results are tested before their value is used where failure is possible, and the reader keeps a
 * flag that tells whether all reads stayed within the data.
 */
#include "engine/data/TemporaryFolder.h"
#include "engine/data/bytes/ByteWriter.h"
#include "engine/data/bytes/Cipher.h"
#include "engine/data/bytes/Compression.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"

#include <fstream>
#include <gmock/gmock.h>

using namespace Compression;

namespace {

std::string Noise(size_t size)
{
    std::string bytes(size, '\0');
    uint32_t state = 1;
    // The state wraps around at 32 bits and its top byte is taken: the first state is 1015568748,
    // which gives 60. The bytes are the same on each call and hard to compress.
    for (char& byte : bytes) byte = static_cast<char>((state = state * 1664525 + 1013904223) >> 24);
    return bytes;
}

Result<std::string> InflateFromFile(std::string_view packed, size_t max)
{
    const TemporaryFolder folder;
    // The stream is a temporary, so the file is closed and complete before it is read.
    std::ofstream(folder / "packed", std::ios::binary) << packed;
    std::string bytes;
    const Result<void> read = InflateFile(folder / "packed", max, [&](std::string_view piece) {
        bytes += piece;
        return Result<void>();
    });
    // If reading fails, the pieces collected so far are dropped and the reason is returned.
    return read ? Result(bytes) : read.Why();
}

struct Packing
{
    const char* name;
    std::function<std::string(std::string_view)> pack;
    std::function<Result<std::string>(std::string_view, size_t)> unpack;
};
const std::vector<Packing>& Packings()
{
    static const std::vector<Packing> methods = {
        {"zlib", [](auto bytes) { return Deflate(bytes); },
         [](auto bytes, size_t max) { return Inflate(bytes, Wrapper::Zlib, max); }},
        {"gzip", [](auto bytes) { return Deflate(bytes, Wrapper::Gzip, 6); },
         [](auto bytes, size_t max) { return Inflate(bytes, Wrapper::Gzip, max); }},
        {"gzipped file", [](auto bytes) { return Deflate(bytes, Wrapper::Gzip, fastest); }, InflateFromFile},
        {"deflate", [](auto bytes) { return Deflate(bytes, Wrapper::None, fastest); },
         [](auto bytes, size_t max) { return Inflate(bytes, Wrapper::None, max); }},
        {"lzma", PackLzma, UnpackLzma},
        {"lzf", PackLzf, UnpackLzf},
    };
    return methods;
}

}

TEST(Compression, EveryMethodGivesBackWhatItGotAndKeepsToTheLimit)
{
    for (const Packing& method : Packings()) {
        SCOPED_TRACE(method.name);
        // Nothing, a single byte, a long run that packs very well, and noise that hardly packs at
        // all.
        for (const std::string& bytes :
             {std::string(), std::string("x"), std::string(1'000'000, 'a'), Noise(300'000)}) {
            std::string packed = method.pack(bytes);
            Result<std::string> same = method.unpack(packed, bytes.size());
            ASSERT_TRUE(same) << same.Error();
            EXPECT_TRUE(*same == bytes) << bytes.size();
            // For an empty text, the limit below would wrap around to the largest size_t.
            if (bytes.size() < 2) continue;
            EXPECT_FALSE(method.unpack(packed, bytes.size() - 1));
            Result<std::string> cut =
                method.unpack(std::string_view(packed).substr(0, packed.size() / 2), bytes.size());
            // Half of the data may give an error or a part of the text, but not the whole text.
            EXPECT_FALSE(cut && *cut == bytes);
        }
        for (const char* broken : {"nonsense nonsense", "\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff"})
            EXPECT_FALSE(method.unpack(broken, 1000));
    }
}

TEST(Compression, TellsWhereTheDataEnded)
{
    std::string packed = Deflate("abc", Wrapper::None);
    size_t used = 0;
    // Raw deflate data marks its own end, so the tail is left alone and isn't counted as used.
    EXPECT_EQ(*Inflate(packed + "tail", Wrapper::None, 10, &used), "abc");
    EXPECT_EQ(used, packed.size());
}

TEST(Cipher, MatchesPublishedVectors)
{
    std::string key = *Encoding::FromHex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
    std::string vector = *Encoding::FromHex("000102030405060708090a0b0c0d0e0f");
    // This is exactly one block of 16 bytes, so it can be encrypted without padding.
    std::string plain = *Encoding::FromHex("6bc1bee22e409f96e93d7e117393172a");
    EXPECT_EQ(Encoding::ToHex(*Cipher::Encrypt(plain, {key, vector}, Cipher::Padding::None)),
              "f58c4c04d6e5f1ba779eabfb5f7bfbd6");
    EXPECT_EQ(Encoding::ToHex(*Cipher::Encrypt(plain, {key, ""}, Cipher::Padding::None)),
              "f3eed1bdb5d2a03c064b5a7e3db181f8");
}

TEST(Cipher, PaddingComesOffAgainAndWrongKeysFail)
{
    std::string key(32, 'k'), vector(16, 'v');
    using enum Cipher::Padding;
    for (Cipher::Padding padding : {Pkcs7, AnsiX923, Iso10126})
        for (size_t size : {0, 15, 16, 17}) {
            std::string plain(size, 'p');
            std::string encrypted = *Cipher::Encrypt(plain, {key, vector}, padding);
            // At least one byte is added, so a full block gets another one: 15 bytes become 16,
            // but 16 become 32.
            EXPECT_EQ(encrypted.size(), size / 16 * 16 + 16);
            EXPECT_EQ(*Cipher::Decrypt(encrypted, {key, vector}, padding), plain);
        }
    // Zeros used as padding can't be told from data, so the 13 added ones stay after decryption.
    EXPECT_EQ(*Cipher::Decrypt(*Cipher::Encrypt("abc", {key, vector}, Zeros), {key, vector}, Zeros),
              std::string("abc") + std::string(13, '\0'));
    EXPECT_EQ(Cipher::Encrypt("", {key, vector}, Zeros)->size(), 0u);

    std::string encrypted = *Cipher::Encrypt("secret", {key, vector});
    // In turn: a wrong key, a key one byte short, a short vector, data that isn't whole blocks, no
    // data, and an unpadded text that doesn't fill a block.
    EXPECT_FALSE(Cipher::Decrypt(encrypted, {std::string(32, 'x'), vector}));
    EXPECT_FALSE(Cipher::Decrypt(encrypted, {std::string(31, 'k'), vector}));
    EXPECT_FALSE(Cipher::Decrypt(encrypted, {key, "short"}));
    EXPECT_FALSE(Cipher::Decrypt(encrypted.substr(1), {key, vector}));
    EXPECT_FALSE(Cipher::Decrypt("", {key, vector}));
    EXPECT_FALSE(Cipher::Encrypt("abc", {key, vector}, None));
}

TEST(Digest, MatchesPublishedVectors)
{
    EXPECT_EQ(Encoding::ToHex(Digest::Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Encoding::ToHex(Digest::Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Encoding::ToHex(Digest::Sha256("")), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
    EXPECT_EQ(Encoding::ToHex(Digest::HmacSha1("what do ya want for nothing?", "Jefe")),
              "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79");
    EXPECT_EQ(Encoding::ToHex(Digest::HmacSha256("what do ya want for nothing?", "Jefe")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    // This is the usual check value of CRC-32 for the nine digits.
    EXPECT_EQ(Digest::Crc32("123456789"), 0xCBF43926u);
}

TEST(Digest, OfAFileIsThatOfItsBytes)
{
    const TemporaryFolder folder;
    for (const std::string& bytes : {std::string(), Noise(200'000)}) {
        // Opening the stream empties the file, so the noise replaces what the round before wrote.
        std::ofstream(folder / "bytes", std::ios::binary) << bytes;
        EXPECT_EQ(Digest::Sha256OfFile(folder / "bytes").ValueOr("none"), Digest::Sha256(bytes));
    }
    EXPECT_FALSE(Digest::Sha256OfFile(folder / "nothing"));
}

TEST(Encoding, GoesBothWaysAndRefusesTheRest)
{
    for (auto [plain, text] :
         {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xff\xfe\xfd", "//79"}}) {
        EXPECT_EQ(Encoding::ToBase64(plain), text);
        EXPECT_EQ(Encoding::FromBase64(text), plain);
    }
    // White space within the text is ignored.
    EXPECT_EQ(Encoding::FromBase64(" Zm\r\n9v "), "foo");
    // Ordinary Base64 would be "+/8="; here both signs are replaced and the padding is left out.
    EXPECT_EQ(Encoding::ToUrlBase64("\xfb\xff"), "-_8");
    for (const char* bad : {"Zg", "Zg=", "Z===", "Zg==Zg==", "Zm9!", "====", "=Zm9"})
        EXPECT_FALSE(Encoding::FromBase64(bad)) << bad;
    // The length is given because the text begins with a zero byte, which would otherwise end it.
    EXPECT_EQ(Encoding::FromHex("00fFa0"), std::string("\0\xff\xa0", 3));
    EXPECT_FALSE(Encoding::FromHex("0"));
    EXPECT_FALSE(Encoding::FromHex("0g"));
    EXPECT_EQ(Encoding::ToUrl("a b&ü/~"), "a%20b%26%C3%BC%2F~");
}

TEST(ByteReader, TakesWhatWasWrittenAndNothingBehindTheEnd)
{
    ByteWriter writer;
    writer.Write(uint16_t{0x1234});
    writer.Write(-1.5f);
    writer.WriteText("añ");
    writer.WritePacked(300);
    for (int64_t number : {int64_t{0}, int64_t{-1}, int64_t{63}, INT64_MIN, INT64_MAX})
        writer.WritePackedSigned(number);
    const std::string& bytes = writer.Bytes();
    // 300 is packed in groups of 7 bits, lowest first: 44 with the high bit set is ac, then 02.
    // Signed numbers alternate around zero, so 0, -1 and 63 become 0, 1 and 126, or 7e.
    EXPECT_EQ(Encoding::ToHex(bytes.substr(0, 15)), "34120000c0bf0361c3b1ac0200017e");

    ByteReader reader(bytes);
    EXPECT_EQ(reader.Read<uint16_t>(), 0x1234);
    EXPECT_EQ(reader.Read<float>(), -1.5f);
    EXPECT_EQ(reader.ReadText(), "añ");
    EXPECT_EQ(reader.ReadPacked(), 300u);
    for (int64_t number : {int64_t{0}, int64_t{-1}, int64_t{63}, INT64_MIN, INT64_MAX})
        EXPECT_EQ(reader.ReadPackedSigned(), number);
    EXPECT_TRUE(reader.IsWhole() && reader.Rest().empty());
    // Reading past the end gives zero and clears the flag, so a caller may read a whole record and
    // ask once afterwards.
    EXPECT_EQ(reader.Read<uint8_t>(), 0);
    EXPECT_FALSE(reader.IsWhole());

    // The first length is 2^35 - 1 with five bytes behind it. The second never ends within the ten
    // bytes that 64 bits can need.
    for (const char* bad : {"\xFF\xFF\xFF\xFF\x7Fshort", "\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF"}) {
        ByteReader tooLong(bad);
        EXPECT_EQ(tooLong.ReadText(), "");
        EXPECT_FALSE(tooLong.IsWhole());
    }
}
