/*
 * Records an improvement in two halves. `Of` copies the name, looks and current numbers, and
 * `Finish` reads the same wrestler or manager again, fills in the second number of each value and
 * adds the voice line and the unlock. Both halves call ValuesOf with the same step, because the
 * old and new numbers are matched by their position in the list alone. The functions for wrestlers
 * and managers run in parallel and share the choice of effect, voice and pairing.
 */
#include "screens/squad/upgrades/Celebration.h"

#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"
#include "fight/texts/AbilityTexts.h"
#include "roster/CharacterDetails.h"
#include "roster/managers/TeamManager.h"
#include "roster/stats/WholeRating.h"
#include "ui/shared/cards/PanelMenuMgrObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <cmath>

using MenuManager::eLockerRoomVFX;

static eLockerRoomVFX EffectOf(Celebration::Step step)
{
    switch (step) {
    case Celebration::Step::RankUp:
        return eLockerRoomVFX::RANKUP;
    case Celebration::Step::Overdrive:
        return eLockerRoomVFX::OVERDRIVE;
    case Celebration::Step::Skill:
        return eLockerRoomVFX::UNLOCK;
    // Covers LevelUp and also FreeAgent, which has no effect of its own here.
    default:
        return eLockerRoomVFX::LEVELUP;
    }
}

/// Returns the name of the commentators' line. Some lines only suit men or women.
static std::string VoiceOf(Celebration::Step step, bool isMale, bool isMaxedOut)
{
    const std::string own = isMale ? "M_" : "F_";
    switch (step) {
    case Celebration::Step::LevelUp:
        // At the highest level the line always matches the person. Otherwise a man gets his own
        // line about half of the time and the general "G_" line in the other cases; a woman always
        // gets the general one.
        return isMaxedOut ? own + "Maxout"
                          : (isMale && Random::Range(0, 100) < 50 ? "M_" : "G_") + std::string("Levelup");
    case Celebration::Step::RankUp:
        return "RankUp";
    case Celebration::Step::Overdrive:
        return own + "Overdrive";
    // Skill and FreeAgent share this line.
    default:
        return "Smashing Skills";
    }
}

static Celebration::Unlock BetterAbilities()
{
    return {.title = Texts::Get("k_RANK_UP"), .info = Texts::Get("k_SQUAD_ABILITY_UPGRADE"), .icon = "IconAbilities"};
}

// --- A wrestler's

std::vector<Celebration::Value> Celebration::ValuesOf(const CharacterDetails& wrestler, Step step)
{
    // These steps change none of the numbers below, so there is nothing to count up.
    if (step == Step::Skill || step == Step::FreeAgent) return {};
    // The step is checked too, because before the first overdrive the level is still 0.
    // SetValuesAfter doesn't replace the format, so the colour has to be right from the start.
    const bool isOverdriven = wrestler.m_OverDriveLevel > 0 || step == Step::Overdrive;
    const char* format = isOverdriven ? "[00D9FF]{0:n0}[-]" : "{0:n0}";
    const auto rating = static_cast<float>(WholeRating(wrestler.m_CharRating));
    // Each number goes into `before`, also when this is called for the state after the
    // improvement; SetValuesAfter then moves it to `after`. Health and power are rounded up, so
    // 1200.2 is shown as 1201.
    std::vector<Value> values{{Texts::Get("k_RATING"), rating, 0.0f, format},
                              {Texts::Get("k_HEALTH"), std::ceil(wrestler.m_Health), 0.0f, format},
                              {Texts::Get("k_POWER"), std::ceil(wrestler.m_Damage), 0.0f, format}};
    // Level and rank are stored from 0 and shown from 1. The level has to stay the last value,
    // since IsWorthwhile looks at the back of the list.
    if (step == Step::LevelUp)
        values.push_back({Texts::Get("k_LEVEL"), static_cast<float>(wrestler.m_currentLevel + 1)});
    if (step == Step::RankUp) values.push_back({Texts::Get("k_RANK"), static_cast<float>(wrestler.m_currentRank + 1)});
    return values;
}

Celebration Celebration::Of(const CharacterDetails& wrestler, Step step)
{
    // The unlock and the voice stay empty until Finish, because they depend on the state after the
    // improvement.
    return {.step = step,
            .name = wrestler.GetNameDisplay(),
            .portrait = {},
            .values = ValuesOf(wrestler, step),
            .unlock = {},
            .effect = EffectOf(step),
            .voice = {},
            .rankName = {},
            .classSprite = PanelMenuSquadObject::GetTypeSprite(wrestler.m_characterColors),
            .rarity = wrestler.m_characterRarity};
}

/// Returns the passive ability that comes with the first overdrive. Absent if the improvement was another one.
static std::optional<Celebration::Unlock> PassiveOf(const CharacterDetails& wrestler)
{
    using Look = PanelGamePlayerAbilityObject;
    const Ptr<AbilityBase> passive = CharacterAbilities::GetDefaultPassiveAbility_Revamp(wrestler);
    // Finish calls this when the overdrive has already been added, so level 1 means that it was
    // the first. From level 2 on, or without a passive ability, there is no card to show.
    if (wrestler.m_OverDriveLevel != 1 || !passive) return std::nullopt;
    return Celebration::Unlock{.title = Texts::Get("k_POP_ITEMUSE_OD_PASSIVE"),
                               .info = GameTexts::GetOwnAbilityName(*passive, wrestler.m_eNames),
                               .icon = Look::GetAbilitySprite(*passive),
                               .fill = Look::GetAbilityFillColor(passive->m_eAbilityType),
                               .frame = Look::GetAbilityFrameColor(passive->m_eAbilityType)};
}

// Has to get the same wrestler as `Of`, after the improvement has been carried out. The step is
// the one that `Of` stored.
void Celebration::Finish(const CharacterDetails& wrestler)
{
    SetValuesAfter(ValuesOf(wrestler, step));
    voice = VoiceOf(step, wrestler.m_IsMale, wrestler.IsMaxedOut());
    isOverdriven = wrestler.m_OverDriveLevel > 0;
    // A wrestler with one star gets no card about better abilities after a promotion.
    if (step == Step::RankUp && wrestler.m_characterRarity > eRarity::STAR_1) unlock = BetterAbilities();
    if (step == Step::Overdrive) unlock = PassiveOf(wrestler);
}

// --- A manager's

std::vector<Celebration::Value> Celebration::ValuesOf(const TeamManager& manager, Step step)
{
    std::vector<Value> values{{Texts::Get("k_RATING"), static_cast<float>(WholeRating(manager.m_ManagerRating))}};
    // A manager without such a bonus gets one value less. The bonus is stored as a fraction: 0.125
    // is shown as "12.5%".
    if (manager.MgrStatsType != eMgrStatsType::NONE)
        values.push_back({manager.GetManagerStatsName(), manager.m_activeStats * 100.0f, 0.0f, "{0:0.##}%"});
    // Unlike a wrestler, a manager gets the level for every step other than a promotion. It is
    // again the last value, as IsWorthwhile needs it.
    if (step == Step::RankUp)
        values.push_back({Texts::Get("k_RANK"), static_cast<float>(manager.m_currentRank + 1)});
    else
        values.push_back({Texts::Get("k_LEVEL"), static_cast<float>(manager.m_currentLevel + 1)});
    return values;
}

// Rarity and overdrive keep their defaults, since managers have neither here.
Celebration Celebration::Of(const TeamManager& manager, Step step)
{
    return {.step = step,
            .name = manager.GetNameDisplay(),
            .portrait = PanelMenuMgrObject::GetManagerTexture(&manager),
            .values = ValuesOf(manager, step),
            .unlock = {},
            .effect = EffectOf(step),
            .voice = {},
            .rankName = {},
            .classSprite = PanelMenuMgrObject::GetTypeSprite(manager.m_ManagerClass)};
}

void Celebration::Finish(const TeamManager& manager)
{
    SetValuesAfter(ValuesOf(manager, step));
    voice = VoiceOf(step, manager.m_IsMale, manager.IsMaxedOut());
    rankName = manager.GetManagerRankName();
    // Only a manager who has abilities can have improved them by the promotion.
    if (step == Step::RankUp && !manager.m_teamManagerAbilities.m_TeamManagerAbilityList.empty())
        unlock = BetterAbilities();
}

bool Celebration::IsWorthwhile() const
{
    // Steps other than LevelUp always count. For a LevelUp the last value is the level: from 9 to
    // 10 is worth showing, from 9 to 9 isn't, even if the bar has grown. Before Finish `after` is
    // still 0, so the answer only holds after it.
    return step != Step::LevelUp || (!values.empty() && values.back().after > values.back().before);
}

void Celebration::SetValuesAfter(const std::vector<Value>& now)
{
    // Pairs by position, and stops at the shorter list. A rating of 70 in `values` and 72 in `now`
    // becomes before 70, after 72.
    for (size_t i = 0; i < values.size() && i < now.size(); ++i) values[i].after = now[i].before;
}
