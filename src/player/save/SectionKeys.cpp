#include "player/save/SectionKeys.h"

#include "engine/base/Contains.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Preferences.h"
#include "player/save/PlayersHere.h"

static constexpr const char* listKey = "SaveSections"; // the preference that lists the keys

std::vector<std::string> SectionKeys::Of(const Json& save)
{
    std::vector<std::string> keys;
    for (const auto& [key, section] : save.AllMembers()) keys.push_back(key);
    return keys;
}

static std::vector<std::string> AddListed(std::vector<std::string> keys, const std::string& list)
{
    for (std::string& key : ParseRecord<std::vector<std::string>>(list).ValueOr({}))
        if (!Contains(keys, key)) keys.push_back(std::move(key));
    return keys;
}

std::vector<std::string> SectionKeys::In(const Json& preferences, std::vector<std::string> known)
{
    return AddListed(std::move(known), preferences[listKey].Text());
}
std::vector<std::string> SectionKeys::Here(std::vector<std::string> known)
{
    return AddListed(std::move(known), Preferences::GetText(listKey));
}

void SectionKeys::StoreIn(Json& preferences, const Json& save) { preferences.Set(listKey, ToJson(Of(save)).Write()); }
void SectionKeys::StoreHere(const std::vector<std::string>& keys)
{
    Preferences::SetText(listKey, ToJson(keys).Write());
}

bool SectionKeys::IsFree(const std::string& key)
{
    return !Preferences::Has(key) && !PlayersHere::IsOfDevice(key) && key != listKey;
}
