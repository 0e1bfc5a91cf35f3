// Which figure talks to the player on the screens that have one: by how his match went, and by the line of a tutorial.
// A packaged table; the screens set the sprite.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/data/DataAsset.h"

#include <string>
#include <string_view>
#include <vector>

NAMED_ENUM(eGameResultOutcome, VICTORY, DEFEAT)

struct GameResultOutcomeSpriteEntry
{
    eGameResultOutcome Outcome = eGameResultOutcome::VICTORY;
    std::string SpriteName;

    void Describe(Fields& f);
};

struct TutorialLineSpriteEntry
{
    std::string LocalizationKey;
    std::string SpriteName;

    void Describe(Fields& f);
};

class CharacterSpriteConfig : public DataAsset
{
public:
    static constexpr const char* ASSET_PATH = "03_UI_Assets/Configs/CharacterSpriteConfig";

    std::vector<GameResultOutcomeSpriteEntry> gameResultSpriteEntries;
    std::vector<TutorialLineSpriteEntry> tutorialSpriteEntries;

    // The first entry counts. Empty where there is none: the screen keeps the figure that it has.
    std::string TryGetGameResultSpriteName(eGameResultOutcome outcome) const;
    std::string TryGetTutorialSpriteName(std::string_view localizationKey) const;

    void Describe(Fields& f) override;
};
