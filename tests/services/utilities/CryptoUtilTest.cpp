/*
 * Checks encryption with the build's own key, with a key from the caller, and of whole files. Text
 * under the build's key is trimmed, while a caller's text is kept as given; input that can't be
 * processed gives an empty optional or false.
 */
#include "services/utilities/CryptoUtil.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"

#include <gmock/gmock.h>

using Padding = CryptoUtil::PaddingMode;
using testing::Optional;

TEST(CryptoUtil, TheBuildsKeyWorksOnTrimmedTexts)
{
    std::string encrypted = *CryptoUtil::EncryptData("  Grüße \n");
    // Equal trimmed texts give equal results, so encrypting twice is comparable.
    EXPECT_EQ(CryptoUtil::EncryptData("Grüße"), encrypted);
    EXPECT_EQ(CryptoUtil::DecryptData(" " + encrypted + "\r\n"), "Grüße");
    // Empty text encrypts to empty text, but decrypting empty text counts as a failure.
    EXPECT_EQ(CryptoUtil::EncryptData(""), "");
    EXPECT_FALSE(CryptoUtil::DecryptData(""));
    EXPECT_FALSE(CryptoUtil::DecryptData("plain text"));
    // The length is given because a plain literal would end at its leading zero byte.
    EXPECT_EQ(CryptoUtil::DecryptBytes(*CryptoUtil::EncryptBytes(std::string("\0\1", 2))), std::string("\0\1", 2));
}

TEST(CryptoUtil, ACallersKeyMustFit)
{
    std::string key(16, 'k'), iv(16, 'v');
    EXPECT_EQ(
        CryptoUtil::DecryptData(*CryptoUtil::EncryptData(" a ", key, iv, Padding::Pkcs7), key, iv, Padding::Pkcs7),
        " a ");
    // With zero padding, zero bytes inside the text are lost as well: three bytes go in and "ab"
    // comes back.
    std::string zeros = *CryptoUtil::EncryptData(std::string_view("a\0b", 3), key, iv, Padding::Zeros);
    EXPECT_EQ(CryptoUtil::DecryptData(zeros, key, iv, Padding::Zeros), "ab");
    EXPECT_FALSE(CryptoUtil::EncryptData("a", std::string(31, 'k'), iv, Padding::Pkcs7));
    EXPECT_FALSE(CryptoUtil::EncryptData("a", key, "", Padding::Pkcs7));
}

TEST(CryptoUtil, FilesChangeInPlaceOrNotAtAll)
{
    TemporaryFolder folder;
    std::string path = folder / "save.txt";
    ASSERT_TRUE(Files::Write(path, "progress"));
    EXPECT_FALSE(CryptoUtil::DecryptFile(path)); // the file isn't encrypted yet
    EXPECT_EQ(*Files::Read(path), "progress");
    EXPECT_TRUE(CryptoUtil::EncryptFile(path));
    EXPECT_NE(*Files::Read(path), "progress");
    EXPECT_THAT(CryptoUtil::DecryptDataFromFile(path, "Test->>"), Optional(std::string("progress")));
    EXPECT_TRUE(CryptoUtil::DecryptFile(path));
    EXPECT_EQ(*Files::Read(path), "progress");
    EXPECT_FALSE(CryptoUtil::DecryptDataFromFile(folder / "none", "Test->>"));
}
