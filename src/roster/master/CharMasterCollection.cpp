/*
 * Builds the table of wrestlers in stages and looks wrestlers up in it. Definitions gather in
 * m_CharCollection, first from the master file, then changed by the lite file and the overrides;
 * InitializeData() uses them up and fills m_characterDict, which the lookups read. Later changes
 * to definitions have no effect until the table is built again. Most lookups return plain pointers
 * into the table, which are valid as long as the table keeps the wrestler.
 */
#include "roster/master/CharMasterCollection.h"

#include "core/data/LiteFile.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "roster/CharacterDetails.h"
#include "roster/DataTables.h"
#include "roster/ranks/CharRankConfigCollection.h"
#include "roster/synergies/SynergyCollection.h"

#include <algorithm>

namespace {

struct CharDetailsSavingWrapper
{
    std::vector<CharacterDefinition> m_CharDetailsList;

    void Describe(Fields& f) { MEMBERS(f, m_CharDetailsList); }
};

struct CharDetailsOverrideEntry
{
    eCharacterNames m_eNames = eCharacterNames::None;
    eRarity m_characterRarity = eRarity::NONE;
    bool m_disableCharacter = false;
    bool m_disButVisibleChar = false;

    void Describe(Fields& f) { MEMBERS(f, m_eNames, m_characterRarity, m_disableCharacter, m_disButVisibleChar); }
};
struct CharDetailsOverrideSavingWrapper
{
    std::vector<CharDetailsOverrideEntry> m_DetailsList;

    void Describe(Fields& f) { MEMBERS(f, m_DetailsList); }
};

auto MatcherFor(const auto& entry)
{
    return [name = entry.m_eNames, rarity = entry.m_characterRarity](const CharacterDefinition& definition) {
        return definition.m_eNames == name && definition.m_characterRarity == rarity;
    };
}

// A disabled wrestler still counts as listed if m_disButVisibleChar is set. GetCharacterValid() is
// stricter and looks at m_disableCharacter alone.
bool IsListed(const CharacterDetails& character)
{
    return !character.m_disableCharacter || character.m_disButVisibleChar;
}

}

// Constructor and destructor are defined here because the header only declares
// CharacterDefinition, and the vector of definitions needs the full type.
CharMasterCollection::CharMasterCollection() = default;
CharMasterCollection::~CharMasterCollection() = default;

// --- Loading

void CharMasterCollection::Load()
{
    SetDefinitions(
        DataTables::Read<CharDetailsSavingWrapper>("CharacterFiles/Char_Master_Collection.txt").m_CharDetailsList);
}

void CharMasterCollection::SetDefinitions(std::vector<CharacterDefinition> definitions)
{
    m_CharCollection = std::move(definitions);
}

Routine CharMasterCollection::CheckAndMergeCharMasterLite()
{
    // Without definitions there is nothing to merge into, so the lite file can't stand in for a
    // missing master file.
    if (m_CharCollection.empty() || LiteFile::IsOff("DISABLE_CHARMASTER_LITE")) co_return;
    LiteFile file("CharacterFiles/Char_Master_Collection_Lite.txt");
    co_await Until([&] { return file.HasArrived(); });
    CharDetailsSavingWrapper lite;
    if (file.Read(lite)) MergeLiteFileData(std::move(lite.m_CharDetailsList));
}

void CharMasterCollection::MergeLiteFileData(std::vector<CharacterDefinition> lite)
{
    // A changed definition replaces the old one as a whole and moves to the end of the list. If
    // the lite file has the same wrestler and stars twice, the later entry wins, since it erases
    // the earlier one.
    for (CharacterDefinition& changed : lite) {
        std::erase_if(m_CharCollection, MatcherFor(changed));
        m_CharCollection.push_back(std::move(changed));
    }
}

// Has to run after the lite file is merged, because a replaced definition brings its own two
// flags, which would undo an override made before. It also has to run before InitializeData(),
// which empties m_CharCollection.
void CharMasterCollection::MergeMasterOverrideCollection()
{
    CharDetailsOverrideSavingWrapper overrides;
    iCDNEngineJSON().GetObject("CharacterFiles/CharMasterOverrideCollection.txt", overrides);
    for (const CharDetailsOverrideEntry& entry : overrides.m_DetailsList) {
        const auto found = std::ranges::find_if(m_CharCollection, MatcherFor(entry));
        if (found == m_CharCollection.end()) continue;
        found->m_disableCharacter = entry.m_disableCharacter;
        found->m_disButVisibleChar = entry.m_disButVisibleChar;
    }
}

/// Adds the synergy with the wrestlers of the Authority (m_IsAuthority), who strengthen all others in their team, and
/// each other.
static void AddAuthoritySynergy(CharacterDefinition& character, const CharMasterCollection::Names& authority)
{
    SynergyConfig synergy{.m_eSynergyID = eSynergyID::AUTHORITY};
    // With the Authority A, B and C, the member A gets B and C as enabling names, while an
    // outsider D gets all three.
    for (eCharacterNames name : authority)
        if (!character.m_IsAuthority || name != character.m_eNames)
            synergy.m_Requirements.m_eEnablingCharName.push_back(name);
    character.m_SynergyList.push_back(std::move(synergy));
}

void CharMasterCollection::InitializeData(const CharRankConfigCollection& ranks, const SynergyCollection& synergies)
{
    // Collected from all definitions before the loop below, as each wrestler's synergy needs the
    // full list. A member with several numbers of stars is named once.
    Names authority;
    for (const CharacterDefinition& definition : m_CharCollection)
        if (definition.m_IsAuthority && !Contains(authority, definition.m_eNames))
            authority.push_back(definition.m_eNames);

    // Pointers that GetCharacter() returned earlier are invalid from here on, unless shared
    // ownership keeps the wrestler.
    m_characterDict.clear();
    std::vector<CharacterDetails*> originals;
    // Takes the definitions out of m_CharCollection. A second call without new ones would thus
    // leave the table empty.
    for (CharacterDefinition& definition : std::exchange(m_CharCollection, {})) {
        // The first definition of a name with its stars wins. A new entry holds null until the
        // original is stored at the end of the loop body.
        const auto [entry, isNew] = m_characterDict.try_emplace({definition.m_eNames, definition.m_characterRarity});
        if (!isNew) {
            GameLog::Warn("A character is there twice: " + definition.GetCharacterKey());
            continue;
        }
        AddAuthoritySynergy(definition, authority);
        auto original = std::make_shared<CharacterDetails>(definition);
        original->m_characterRankList = ranks.GetRankConfigByName(definition.m_eRankConfigName);
        originals.push_back(original.get());
        entry->second = std::move(original);
    }
    // Starts only when the table is full, because Prepare() hands the whole collection to the
    // synergies.
    for (CharacterDetails* original : originals) Prepare(*original, synergies);
}

void CharMasterCollection::Prepare(CharacterDetails& original, const SynergyCollection& synergies) const
{
    std::erase_if(original.m_SynergyList, [&](const SynergyConfig& synergy) {
        const bool isUnknown = !synergies.GetSynergy(synergy.m_eSynergyID);
        // The Authority's synergy is added by code to each wrestler, so if it is unknown, it is
        // dropped without a warning for each of them.
        if (isUnknown && synergy.m_eSynergyID != eSynergyID::AUTHORITY)
            GameLog::Warn(original.GetCharacterKey() + " names an unknown synergy");
        return isUnknown;
    });
    for (SynergyConfig& synergy : original.m_SynergyList)
        synergy.Set(original.m_eNames, synergies.GetSynergy(synergy.m_eSynergyID), original.m_IsActualChar, *this);
    // Wrestlers without ranks or levels stay in the table unprepared, until RemoveUnranked() takes
    // them out.
    if (original.HasRanksAndLevels()) original.InitCharacterDetails(false);
}

bool CharMasterCollection::IsComplete() const
{
    auto hasLadder = [](const auto& entry) { return entry.second->HasRanksAndLevels(); };
    // all_of is true for an empty table, hence the check of IsInitialized().
    return IsInitialized() && std::ranges::all_of(m_characterDict, hasLadder);
}

void CharMasterCollection::RemoveUnranked()
{
    for (auto entry = m_characterDict.begin(); entry != m_characterDict.end();) {
        const CharacterDetails& character = *entry->second;
        if (character.HasRanksAndLevels()) {
            ++entry;
            continue;
        }
        GameLog::Error("No ranks and levels fit " + character.GetCharacterKey() + ", who is left out");
        entry = m_characterDict.erase(entry);
    }
}

// --- Single wrestlers

const CharacterDetails* CharMasterCollection::GetCharacter(eCharacterNames name, eRarity rarity) const
{
    const auto found = m_characterDict.find(CharMasterDictKey{name, rarity});
    return found == m_characterDict.end() ? nullptr : found->second.get();
}

const CharacterDetails* CharMasterCollection::GetCharacter(const std::string& text, char between) const
{
    const std::vector<std::string> parts = Text::Split(text, std::string(1, between));
    // Only the first and the last part count: "Titan|STAR_1" gives Titan and STAR_1, and parts
    // between them would be ignored. Null if either part isn't a known name.
    const auto name = EnumFrom<eCharacterNames>(parts.front());
    const auto stars = EnumFrom<eRarity>(parts.back());
    return name && stars ? GetCharacter(*name, *stars) : nullptr;
}

static std::shared_ptr<CharacterDetails> CopyOf(const CharacterDetails* original)
{
    return original ? std::make_shared<CharacterDetails>(*original) : nullptr;
}

std::shared_ptr<CharacterDetails> CharMasterCollection::MakeCharacter(eCharacterNames name, eRarity rarity) const
{
    return CopyOf(GetCharacter(name, rarity));
}

bool CharMasterCollection::GetCharacterValid(eCharacterNames name, eRarity rarity) const
{
    const CharacterDetails* character = GetCharacter(name, rarity);
    return character && !character->m_disableCharacter;
}

bool CharMasterCollection::GetCharacterMale(eCharacterNames name) const
{
    // Disabled wrestlers count too, so the answer doesn't depend on whether the wrestler is
    // switched on.
    const CharacterDetails* character = GetCharacterOfLowestRarity(name, true);
    return !character || character->m_IsMale;
}

std::string CharMasterCollection::GetCharacterNameDisplay(eCharacterNames name) const
{
    const CharacterDetails* character = GetCharacterByCharacterName(name);
    return character ? character->NameDisplay() : std::string();
}

static const CharacterDetails* First(const CharMasterCollection::Characters& characters)
{
    return characters.empty() ? nullptr : characters.front();
}

const CharacterDetails* CharMasterCollection::GetCharacterByCharacterName(eCharacterNames name) const
{
    return First(Where([&](const CharacterDetails& character) { return character.m_eNames == name; }));
}
const CharacterDetails* CharMasterCollection::GetCharacterDetailsNameString(const std::string& name) const
{
    return First(Where([&](const CharacterDetails& character) { return EnumText(character.m_eNames) == name; }));
}

const CharacterDetails* CharMasterCollection::GetCharacterOfLowestRarity(eCharacterNames name, bool withDisabled) const
{
    // Tries the values of eRarity in rising order, with one table lookup each. Without
    // `withDisabled`, a disabled wrestler who is still visible is returned all the same.
    for (int rarity = 0; rarity < static_cast<int>(eRarity::MAX); ++rarity) {
        const CharacterDetails* character = GetCharacter(name, static_cast<eRarity>(rarity));
        if (character && (withDisabled || IsListed(*character))) return character;
    }
    return nullptr;
}

const CharacterDetails* CharMasterCollection::GetCharacterOfLowestRarityForSynergy(eCharacterNames actual,
                                                                                   bool withoutDisabled) const
{
    const Characters variants = GetAllCharactersWithIsActualChar(actual, withoutDisabled);
    // Sorted by stars, then by rating; the first with an icon wins. Of STAR_1 rated 300 without an
    // icon, STAR_1 rated 400 with one and STAR_2 rated 350 with one, the second is returned. If
    // none has an icon, the result is the first in the table's order, not the weakest, which is
    // why `variants` stays unsorted.
    Characters weakestFirst = variants;
    std::ranges::stable_sort(weakestFirst, {}, [](const CharacterDetails* variant) {
        return std::pair(variant->m_characterRarity, variant->m_CharRating);
    });
    const auto found = std::ranges::find_if(weakestFirst, [](const auto* variant) { return !variant->m_icon.empty(); });
    return found != weakestFirst.end() ? *found : variants.empty() ? nullptr : variants.front();
}

eRarity CharMasterCollection::GetLowestRarityForID(eCharacterNames name) const
{
    const CharacterDetails* character = GetCharacterOfLowestRarity(name, true);
    // A wrestler whose lowest variant is RISING_STAR gives NONE, the same as an unknown one.
    const bool counts = character && character->m_characterRarity != eRarity::RISING_STAR;
    return counts ? character->m_characterRarity : eRarity::NONE;
}

eCharacterNames CharMasterCollection::GetActualCharacterNameEnum(eCharacterNames name, eRarity rarity) const
{
    // NONE stands for any stars here. With given stars that exact variant must exist, or the name
    // itself comes back, even if the wrestler has other variants.
    const CharacterDetails* character =
        rarity == eRarity::NONE ? GetCharacterOfLowestRarity(name, true) : GetCharacter(name, rarity);
    return character ? character->m_IsActualChar : name;
}

const CharacterDetails* CharMasterCollection::GetCharacterForGenericOutro(eCharacterNames name) const
{
    // Prefers more stars, from four downwards. STAR_5 isn't tried, and disabled wrestlers count
    // too.
    for (eRarity rarity : {eRarity::STAR_4, eRarity::STAR_3, eRarity::STAR_2, eRarity::STAR_1})
        if (const CharacterDetails* character = GetCharacter(name, rarity)) return character;
    return nullptr;
}

// --- Groups of wrestlers

CharMasterCollection::Characters
CharMasterCollection::Where(const std::function<bool(const CharacterDetails&)>& matches) const
{
    Characters found;
    for (const auto& [key, character] : m_characterDict)
        if (matches(*character)) found.push_back(character.get());
    return found;
}

CharMasterCollection::Characters CharMasterCollection::GetCharactersByRarity(eRarity rarity, bool withDisabled) const
{
    return Where([&](const CharacterDetails& character) {
        return character.m_characterRarity == rarity && (withDisabled || !character.m_disableCharacter);
    });
}

// `withoutDisabled` has the opposite sense of `withDisabled` above: true leaves disabled wrestlers
// out.
CharMasterCollection::Characters CharMasterCollection::GetAllCharactersWithIsActualChar(eCharacterNames actual,
                                                                                        bool withoutDisabled) const
{
    return Where([&](const CharacterDetails& character) {
        return character.m_IsActualChar == actual && !(withoutDisabled && character.m_disableCharacter);
    });
}

eRarity CharMasterCollection::GetMaxRarityForWhichCharEnabled(bool isMale) const
{
    // Goes down from RISING_STAR, so values above it aren't looked at, and HERO is skipped. STAR_2
    // is the answer if no enabled wrestler of that sex is found.
    for (int rarity = static_cast<int>(eRarity::RISING_STAR); rarity >= 0; --rarity) {
        const auto stars = static_cast<eRarity>(rarity);
        const auto isOne = [&](const CharacterDetails* character) { return character->m_IsMale == isMale; };
        if (stars != eRarity::HERO && std::ranges::any_of(GetCharactersByRarity(stars, false), isOne)) return stars;
    }
    return eRarity::STAR_2;
}
