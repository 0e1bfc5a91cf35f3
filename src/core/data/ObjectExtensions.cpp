/*
 * Compares an MD5 digest of the object's JSON with the one kept in the player preferences, and
 * writes only if they differ.
 */
#include "core/data/ObjectExtensions.h"

#include "engine/data/Json.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "services/utilities/PlayerPrefsManager.h"

bool ObjectExtensions::CheckHASHAndUpdateObject(const MemberPlace& obj, const std::string& fileName,
                                                SyncProtocol& protocol)
{
    if (!obj || !protocol.isValid()) return true;
    std::string key = protocol.typeName + fileName;
    std::string hash = Encoding::ToBase64(Digest::Md5(obj.ToJson().Write()));
    if (PlayerPrefsManager::GetString(key) == hash) return true;
    if (!protocol.GetInstance()->SetObject(obj, fileName)) return false;
    // Stored only after a successful write, since otherwise a failed one would be skipped next
    // time.
    PlayerPrefsManager::SetString(key, hash);
    return true;
}
