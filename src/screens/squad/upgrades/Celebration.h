// What the squad celebrates once it is paid for and done: how somebody stood, how he stands now, and what has opened
// for him. It is begun before the step and finished after it; whatever becomes of him later, it shows what happened.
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
        Color fill{0.08f, 0.14f, 0.32f, 1.0f}, frame{0.96f, 0.84f, 0.48f, 1.0f}; // around the icon
    };

    // As he stands before it.

    static Celebration Of(const CharacterDetails& wrestler, Step step);
    static Celebration Of(const TeamManager& manager, Step step);
    // And after it.

    void Finish(const CharacterDetails& wrestler);
    void Finish(const TeamManager& manager);

    /// There is something to look at: not for a weight that only fills his bar a little.
    bool IsWorthwhile() const;

    Step step = Step::LevelUp;
    std::string name;
    std::shared_ptr<Texture> portrait; // of a manager, who doesn't stand on the stage
    std::vector<Value> values;         // that are counted up; none for what changes no number
    std::optional<Unlock> unlock;
    MenuManager::eLockerRoomVFX effect = MenuManager::eLockerRoomVFX::NONE;
    std::string voice;    // what the commentators say
    std::string rankName; // of a manager
    const char* classSprite = "";
    eRarity rarity = eRarity::NONE; // of a wrestler
    bool isOverdriven = false;

private:
    static std::vector<Value> ValuesOf(const CharacterDetails& wrestler, Step step);
    static std::vector<Value> ValuesOf(const TeamManager& manager, Step step);
    void Take(const std::vector<Value>& now);
};
