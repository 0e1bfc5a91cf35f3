#include "services/utilities/CryptoUtil.h"

#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"
#include "services/logging/Debug.h"
#include "services/utilities/ServiceSettings.h"
#include "services/utilities/Util.h"

static const std::string& Key() { return ServiceSettings::Get().cipherKey; }
static const std::string& Vector() { return ServiceSettings::Get().cipherVector; }

/// Returns `result`, but a failure if the initialisation vector is missing: without one, each block would be encrypted
/// on its own.
static Result<std::string> Checked(std::string_view iv, Result<std::string> result)
{
    return iv.empty() ? Failure{"the initialisation vector is missing"} : std::move(result);
}

static std::optional<std::string> Logged(std::string_view what, Result<std::string> result)
{
    if (result) return std::move(*result);
    Debug::Log(std::string(what) + result.Error());
    return std::nullopt;
}

std::optional<std::string> CryptoUtil::EncryptBytes(std::string_view plainText, std::string_view key,
                                                    std::string_view iv, PaddingMode paddingMode)
{
    return Logged("Error in Encryption ", Checked(iv, Cipher::Encrypt(plainText, {key, iv}, paddingMode)));
}

std::optional<std::string> CryptoUtil::DecryptBytes(std::string_view encryptedBytes, std::string_view key,
                                                    std::string_view iv, PaddingMode paddingMode)
{
    return Logged("Error in Decryption ", Checked(iv, Cipher::Decrypt(encryptedBytes, {key, iv}, paddingMode)));
}

std::optional<std::string> CryptoUtil::EncryptData(std::string_view normalText, std::string_view key,
                                                   std::string_view iv, PaddingMode paddingMode)
{
    std::optional<std::string> encrypted = EncryptBytes(normalText, key, iv, paddingMode);
    return encrypted ? std::optional(Encoding::ToBase64(*encrypted)) : std::nullopt;
}

std::optional<std::string> CryptoUtil::DecryptData(std::string_view encryptedData, std::string_view key,
                                                   std::string_view iv, PaddingMode paddingMode)
{
    std::optional<std::string> encrypted = Encoding::FromBase64(encryptedData);
    if (!encrypted) return Logged("Error in Decryption ", Failure{"the text is no base64"});
    std::optional<std::string> plain = DecryptBytes(*encrypted, key, iv, paddingMode);
    if (!plain) return std::nullopt;
    std::string text = Text::FromFile(*plain);
    if (paddingMode == PaddingMode::Zeros) std::erase(text, '\0');
    return text;
}

std::optional<std::string> CryptoUtil::EncryptBytes(std::string_view plainData)
{
    return EncryptBytes(plainData, Key(), Vector(), PaddingMode::Pkcs7);
}
std::optional<std::string> CryptoUtil::DecryptBytes(std::string_view encryptedBytes)
{
    return DecryptBytes(encryptedBytes, Key(), Vector(), PaddingMode::Pkcs7);
}

std::optional<std::string> CryptoUtil::EncryptData(std::string_view data)
{
    if (data.empty()) return std::string();
    return EncryptData(Text::Trim(data), Key(), Vector(), PaddingMode::Pkcs7);
}

std::optional<std::string> CryptoUtil::DecryptData(std::string_view encryptedData)
{
    if (encryptedData.empty()) return std::nullopt;
    return DecryptData(Text::Trim(encryptedData), Key(), Vector(), PaddingMode::Pkcs7);
}

static bool Transform(const std::string& filePath, std::optional<std::string> (*change)(std::string_view))
{
    std::optional<std::string> text = Util::ReadFile(filePath, "QV_Util->>ReadFile_String->>");
    std::optional<std::string> changed = text ? change(*text) : std::nullopt;
    return changed && Util::WriteFile(filePath, *changed, false, "QV_Util->>WriteFile_String->>");
}

bool CryptoUtil::EncryptFile(const std::string& filePath) { return Transform(filePath, EncryptData); }
bool CryptoUtil::DecryptFile(const std::string& filePath) { return Transform(filePath, DecryptData); }

std::optional<std::string> CryptoUtil::DecryptDataFromFile(const std::string& filePath, std::string_view logPrefix)
{
    std::string prefix(logPrefix);
    if (filePath.empty()) {
        Debug::Log(prefix + "filePath is empty");
        return std::nullopt;
    }
    std::optional<std::string> text = Util::ReadFile(filePath, "QV_Util->>ReadFile_String->>");
    if (!text) {
        Debug::Log(prefix + "unable to read file from path: " + filePath);
        return std::nullopt;
    }
    std::optional<std::string> plain = DecryptData(*text);
    // Logs the failure without the content, since an unencrypted file may contain anything.
    if (!plain || plain->empty())
        Debug::Log(prefix + "unable to decrypt data from filePath: " + filePath +
                   ", bytes=" + std::to_string(text->size()));
    return plain;
}
