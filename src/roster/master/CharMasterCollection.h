// All characters of the game, each at every number of stars that it exists in: the originals from which everybody else
// is copied, at the bottom of their ladders. And the questions about them, down to who suits as an opponent.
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

/// Who, and with how many stars.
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
    /// Waits for the file that replaces single characters; another one switches some of them off.
    Routine CheckAndMergeCharMasterLite();
    void MergeMasterOverrideCollection();
    /// Makes the originals. Whoever is there twice, or names a synergy that doesn't exist, is logged and left out.
    void InitializeData(const CharRankConfigCollection& ranks, const SynergyCollection& synergies);
    /// For tables that don't come from a file.
    void SetDefinitions(std::vector<CharacterDefinition> definitions);

    bool IsInitialized() const { return !m_characterDict.empty(); }
    /// There is somebody, and everybody has ranks and levels.
    bool IsWhole() const;
    /// The others go, and are named in the log.
    void KeepWhoHasRanks();
    const OrderedMap<CharMasterDictKey, std::shared_ptr<const CharacterDetails>>& CharacterDictionary() const
    {
        return m_characterDict;
    }

    // --- One of them. Null or false for those that there aren't.

    const CharacterDetails* GetCharacter(eCharacterNames name, eRarity rarity) const;
    /// "Titan|STAR_1", as saves, servers and leagues tell of him.
    const CharacterDetails* GetCharacter(const std::string& text, char between = '|') const;
    /// A working copy.
    std::shared_ptr<CharacterDetails> MakeCharacter(eCharacterNames name, eRarity rarity) const;
    /// The character is in the tables, and isn't switched off.
    bool GetCharacterValid(eCharacterNames name, eRarity rarity) const;
    bool GetCharacterMale(eCharacterNames name) const; // true for nobody
    std::string GetCharacterNameDisplay(eCharacterNames name) const;
    const CharacterDetails* GetCharacterByCharacterName(eCharacterNames name) const;
    const CharacterDetails* GetCharacterDetailsNameString(const std::string& name) const;
    const CharacterDetails* GetCharacterOfLowestRarity(eCharacterNames name, bool withDisabled) const;
    /// Of all his variants, the one whose picture stands for him beside a synergy.
    const CharacterDetails* GetCharacterOfLowestRarityForSynergy(eCharacterNames actual, bool withoutDisabled) const;
    eRarity GetLowestRarityForID(eCharacterNames name) const;
    /// Whose variant that is; the name itself for nobody.
    eCharacterNames GetActualCharacterNameEnum(eCharacterNames name, eRarity rarity = eRarity::NONE) const;
    const CharacterDetails* GetCharacterForGenericOutro(eCharacterNames name) const;

    // --- Many of them, in the order of the table

    Characters GetCharactersByRarity(eRarity rarity, bool withDisabled) const;
    Characters GetAllCharactersWithIsActualChar(eCharacterNames actual, bool withoutDisabled) const;
    eRarity GetMaxRarityForWhichCharEnabled(bool isMale) const;

private:
    Characters Where(const std::function<bool(const CharacterDetails&)>& matches) const;
    void MergeLiteFileData(std::vector<CharacterDefinition> lite);
    void Prepare(CharacterDetails& original, const SynergyCollection& synergies) const;

    std::vector<CharacterDefinition> m_CharCollection; // until the originals are made
    OrderedMap<CharMasterDictKey, std::shared_ptr<const CharacterDetails>> m_characterDict;
};
