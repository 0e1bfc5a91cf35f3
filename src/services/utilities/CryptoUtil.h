// AES encryption for the services' texts, bytes and files, with the build's own key or the caller's. A failure returns
// nothing, and logs one line for developers. May be used from any thread.
#pragma once

#include "engine/data/bytes/Cipher.h"

#include <optional>
#include <string>
#include <string_view>

namespace CryptoUtil {

using PaddingMode = Cipher::Padding;

// The following functions use the build's key. Texts are trimmed first, and encrypted ones are encoded as base64.
std::optional<std::string> EncryptData(std::string_view data);
std::optional<std::string> DecryptData(std::string_view encryptedData);
std::optional<std::string> EncryptBytes(std::string_view plainData);
std::optional<std::string> DecryptBytes(std::string_view encryptedBytes);

// At rest: encrypted files.
/// Encrypts a file in its place. If it can't be read or converted, it isn't changed.
bool EncryptFile(const std::string& filePath);
bool DecryptFile(const std::string& filePath);
std::optional<std::string> DecryptDataFromFile(const std::string& filePath, std::string_view logPrefix);

// The following functions use the caller's key of 16, 24 or 32 characters, and an initialisation vector of 16.
std::optional<std::string> EncryptData(std::string_view normalText, std::string_view key, std::string_view iv,
                                       PaddingMode paddingMode);
/// Decrypts a text. If zeros are used as padding, all zero characters are removed from it.
std::optional<std::string> DecryptData(std::string_view encryptedData, std::string_view key, std::string_view iv,
                                       PaddingMode paddingMode);
std::optional<std::string> EncryptBytes(std::string_view plainText, std::string_view key, std::string_view iv,
                                        PaddingMode paddingMode);
std::optional<std::string> DecryptBytes(std::string_view encryptedBytes, std::string_view key, std::string_view iv,
                                        PaddingMode paddingMode);

}
