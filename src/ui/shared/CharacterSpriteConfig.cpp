/*
 * Finds sprite names in two lists of entries, by the result of a match or by the key of a tutorial
 * line. Both public methods use SpriteOf and differ only in the list and the member that they
 * compare.
 */
#include "ui/shared/CharacterSpriteConfig.h"

#include "engine/base/Fields.h"

#include <algorithm>

void GameResultOutcomeSpriteEntry::Describe(Fields& f) { MEMBERS(f, Outcome, SpriteName); }
void TutorialLineSpriteEntry::Describe(Fields& f) { MEMBERS(f, LocalizationKey, SpriteName); }

void CharacterSpriteConfig::Describe(Fields& f) { MEMBERS(f, gameResultSpriteEntries, tutorialSpriteEntries); }

template <class Entry, class Key, class Value>
static std::string SpriteOf(const std::vector<Entry>& entries, Key Entry::* key, const Value& wanted)
{
    // The member pointer serves as the projection, so a string_view is compared with the stored
    // strings without being copied.
    const auto entry = std::ranges::find(entries, wanted, key);
    return entry == entries.end() ? std::string() : entry->SpriteName;
}

std::string CharacterSpriteConfig::TryGetGameResultSpriteName(eGameResultOutcome outcome) const
{
    return SpriteOf(gameResultSpriteEntries, &GameResultOutcomeSpriteEntry::Outcome, outcome);
}

std::string CharacterSpriteConfig::TryGetTutorialSpriteName(std::string_view localizationKey) const
{
    // Without this check, an empty key would match an entry whose LocalizationKey was left empty.
    return localizationKey.empty()
               ? std::string()
               : SpriteOf(tutorialSpriteEntries, &TutorialLineSpriteEntry::LocalizationKey, localizationKey);
}
