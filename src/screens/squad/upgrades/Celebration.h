// What the squad screen shows after the player has paid for an improvement: the wrestler's or manager's numbers before
// and after it, and what it has opened. `Of` is called before the improvement and `Finish` after it; later changes of
// the wrestler have no effect here.
#pragma once

#include "engine/base/Color.h"
#include "items/kinds/eRarity.h"
#include "ui/shared/MenuManager.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class CharacterDetails;
class TeamManager;
class Texture;

struct Celebration
{
    enum class Step : int
    {
        LevelUp,
        RankUp,
        Overdrive,
        Skill,
        FreeAgent
    };
    struct Value
    {
        std::string caption;
        float before = 0.0f;
        float after = 0.0f;
        const char* format = "{0:n0}";
    };
    struct Unlock
    {
        std::string title, info, icon;
        // colours of the icon's background and of its frame
        Color fill{0.08f, 0.14f, 0.32f, 1.0f}, frame{0.96f, 0.84f, 0.48f, 1.0f};
    };

    // Begins a celebration with the numbers before the improvement.

    static Celebration Of(const CharacterDetails& wrestler, Step step);
    static Celebration Of(const TeamManager& manager, Step step);
    // Adds the numbers after the improvement, and what it has opened.

    void Finish(const CharacterDetails& wrestler);
    void Finish(const TeamManager& manager);

    /// Whether there is anything to show. Training that only fills the bar a little isn't celebrated.
    bool IsWorthwhile() const;

    Step step = Step::LevelUp;
    std::string name;
    std::shared_ptr<Texture> portrait; // the manager's picture; null for wrestlers, who stand on the stage
    std::vector<Value> values;         // the numbers to count up; none if the improvement changes none
    std::optional<Unlock> unlock;
    MenuManager::eLockerRoomVFX effect = MenuManager::eLockerRoomVFX::NONE;
    std::string voice;    // name of the commentators' line
    std::string rankName; // name of the rank, if it is a manager's celebration
    const char* classSprite = "";
    eRarity rarity = eRarity::NONE; // the stars, if it is a wrestler's celebration
    bool isOverdriven = false;

private:
    static std::vector<Value> ValuesOf(const CharacterDetails& wrestler, Step step);
    static std::vector<Value> ValuesOf(const TeamManager& manager, Step step);
    void SetValuesAfter(const std::vector<Value>& now);
};
