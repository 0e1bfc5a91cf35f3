// The figure that talks to the player on some screens, by the result of the match or the line of the tutorial. This is
// a packaged table; the screens set the sprite.
// At rest: figures beside offers and rewards, whose items fill the window.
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

    // Return the first matching entry. Empty if there is none; the screen then keeps its present figure.
    std::string TryGetGameResultSpriteName(eGameResultOutcome outcome) const;
    std::string TryGetTutorialSpriteName(std::string_view localizationKey) const;

    void Describe(Fields& f) override;
};
