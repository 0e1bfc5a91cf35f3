#include "core/helpers/FileEncryption.h"

#include "engine/data/bytes/Cipher.h"
#include "services/utilities/ServiceSettings.h"

static Cipher::Key Key() { return {ServiceSettings::Get().saveKey, {}}; }

Result<std::string> FileEncryption::Encryption(std::string_view input) { return Cipher::Encrypt(input, Key()); }
Result<std::string> FileEncryption::Decryption(std::string_view input) { return Cipher::Decrypt(input, Key()); }
