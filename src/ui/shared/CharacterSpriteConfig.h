// A packaged table of the figures that talk to the player on some screens: which sprite belongs to which result of a
// match, or to which line of the tutorial. At rest: such figures in the windows of offers and rewards, where the items
// leave no room for them.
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

    // Each of these functions returns the sprite of the first entry that fits. Empty if there is none; the screen then
    // keeps its present figure.
    std::string TryGetGameResultSpriteName(eGameResultOutcome outcome) const;
    std::string TryGetTutorialSpriteName(std::string_view localizationKey) const;

    void Describe(Fields& f) override;
};
