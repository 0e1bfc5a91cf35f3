// All wrestlers of the game, one entry for each number of stars with which a wrestler exists. These are the originals,
// at their lowest rank and level, from which all others are copied. Also answers questions about them.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Routine.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class CharRankConfigCollection;
class CharacterDefinition;
class CharacterDetails;
class SynergyCollection;

/// A wrestler and the number of stars.
struct CharMasterDictKey
{
    eCharacterNames characterNames = eCharacterNames::None;
    eRarity rarity = eRarity::NONE;

    auto operator<=>(const CharMasterDictKey&) const = default;
};
template <> struct std::hash<CharMasterDictKey>
{
    size_t operator()(const CharMasterDictKey& key) const
    {
        return static_cast<size_t>(key.characterNames) * 16 + static_cast<size_t>(key.rarity);
    }
};

class CharMasterCollection
{
public:
    using Characters = std::vector<const CharacterDetails*>;
    using Names = std::vector<eCharacterNames>;

    CharMasterCollection();
    ~CharMasterCollection();

    // --- Loading, in this order

    void Load();
    /// Changes the wrestlers' definitions by two small files from the servers, for which it waits: one replaces single
    /// wrestlers, the other one disables some.
    Routine CheckAndMergeCharMasterLite();
    void MergeMasterOverrideCollection();
    /// Creates all wrestlers from their definitions; MakeCharacter copies them. Duplicate wrestlers, and synergies that
    /// don't exist, are logged and left out.
    void InitializeData(const CharRankConfigCollection& ranks, const SynergyCollection& synergies);
    /// Sets definitions that don't come from a file.
    void SetDefinitions(std::vector<CharacterDefinition> definitions);

    bool IsInitialized() const { return !m_characterDict.empty(); }
    /// Whether every wrestler has ranks and levels. False if there are no wrestlers.
    bool IsComplete() const;
    /// Removes wrestlers without ranks or levels, and logs their names.
    void RemoveUnranked();
    const OrderedMap<CharMasterDictKey, std::shared_ptr<const CharacterDetails>>& CharacterDictionary() const
    {
        return m_characterDict;
    }

    // --- Single wrestlers. Null or false if there is no such wrestler.

    const CharacterDetails* GetCharacter(eCharacterNames name, eRarity rarity) const;
    /// Returns the wrestler whom a text such as "Titan|STAR_1" names. Saves, servers and leagues use this form.
    const CharacterDetails* GetCharacter(const std::string& text, char between = '|') const;
    /// Creates a copy of the wrestler, which the caller may change.
    std::shared_ptr<CharacterDetails> MakeCharacter(eCharacterNames name, eRarity rarity) const;
    /// Whether the wrestler exists and isn't disabled.
    bool GetCharacterValid(eCharacterNames name, eRarity rarity) const;
    // returns whether the wrestler is a man; also true for an unknown wrestler
    bool GetCharacterMale(eCharacterNames name) const;
    std::string GetCharacterNameDisplay(eCharacterNames name) const;
    const CharacterDetails* GetCharacterByCharacterName(eCharacterNames name) const;
    const CharacterDetails* GetCharacterDetailsNameString(const std::string& name) const;
    const CharacterDetails* GetCharacterOfLowestRarity(eCharacterNames name, bool withDisabled) const;
    /// Returns the variant of the wrestler `actual` whose picture is shown beside a synergy: the one with the fewest
    /// stars. `withoutDisabled`: wrestlers who are switched off don't count.
    const CharacterDetails* GetCharacterOfLowestRarityForSynergy(eCharacterNames actual, bool withoutDisabled) const;
    eRarity GetLowestRarityForID(eCharacterNames name) const;
    /// The wrestler of whom this is a variant; the name itself if the wrestler is unknown.
    eCharacterNames GetActualCharacterNameEnum(eCharacterNames name, eRarity rarity = eRarity::NONE) const;
    const CharacterDetails* GetCharacterForGenericOutro(eCharacterNames name) const;

    // --- Groups of wrestlers, in the order of the table

    Characters GetCharactersByRarity(eRarity rarity, bool withDisabled) const;
    Characters GetAllCharactersWithIsActualChar(eCharacterNames actual, bool withoutDisabled) const;
    eRarity GetMaxRarityForWhichCharEnabled(bool isMale) const;

private:
    Characters Where(const std::function<bool(const CharacterDetails&)>& matches) const;
    void MergeLiteFileData(std::vector<CharacterDefinition> lite);
    void Prepare(CharacterDetails& original, const SynergyCollection& synergies) const;

    // the wrestlers' definitions, until the originals are created from them
    std::vector<CharacterDefinition> m_CharCollection;
    OrderedMap<CharMasterDictKey, std::shared_ptr<const CharacterDetails>> m_characterDict;
};
