#include "game/reports/fields/FightFields.h"

#include "engine/data/Text.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/NodeFight.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "items/ItemNames.h"
#include "items/kinds/eCurrency.h"
#include "player/PlayerData.h"
#include "player/passes/BeltBonusList.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/DynamicAbility.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>
#include <fmt/format.h>

constexpr size_t mostFighters = 3;

QVA::Fighters QVA::FightersOf(int player)
{
    Fighters fighters;
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(player);
    for (const Ptr<CharacterDetails>& who : team ? team->m_CharDetailsList : TagTeam::Characters())
        if (who) fighters.push_back(who.Get());
    return fighters;
}

std::string QVA::GetCharacterInfo(const Fighters& team)
{
    std::vector<std::string> texts;
    for (size_t i = 0; i < std::min(team.size(), mostFighters); ++i)
        texts.push_back(fmt::format("{}|{}|{}", EnumText(team[i]->m_eNames), EnumText(team[i]->m_characterRarity),
                                    Text::Exact(team[i]->m_CurrentHealth)));
    return Text::Join(texts, "|");
}

std::string QVA::GetCharacterInfo_(const Fighters& team)
{
    std::vector<std::string> texts;
    for (size_t i = 0; i < std::min(team.size(), mostFighters); ++i)
        texts.push_back(fmt::format("{}|{}|{}", EnumText(team[i]->m_eNames), EnumText(team[i]->m_characterRarity),
                                    Text::Exact(team[i]->m_CharRating)));
    return Text::Join(texts, "||");
}

std::string QVA::GetCharacterInfoForEvent(const Fighters& team, size_t index)
{
    constexpr float nearlyAll = 0.99f;
    if (index >= team.size()) return {};
    const CharacterDetails& who = *team[index];
    const float health = who.m_CurrentHealthFactor;
    return fmt::format("{}|{}|{}|{}|{}|{}|{}|{}|{}|{}|{}|{}", EnumText(who.m_eNames), EnumText(who.m_characterRarity),
                       Text::Exact(who.m_CharRating), who.m_currentRank, who.m_currentLevel, who.m_OverDriveLevel,
                       who.m_IsMale ? "Male" : "Female", EnumText(who.m_characterColors),
                       Text::Exact(who.m_HealthClassBonus),
                       health > nearlyAll ? std::string("1") : fmt::format("{:.4f}", health),
                       Text::Exact(who.m_DamageSynergy), Text::Exact(who.m_DamageClassBonus));
}

bool QVA::GetSynergyStatus(const Fighters& team)
{
    const auto hasAny = [](const CharacterDetails* who) {
        return std::ranges::any_of(who->m_SynergyList,
                                   [](const SynergyConfig& each) { return each.m_ActiveCount > 0; });
    };
    return std::any_of(team.begin(), team.begin() + static_cast<int>(std::min<size_t>(team.size(), 2)), hasAny);
}

std::string QVA::GetManagerInfo(int powerStatsCount)
{
    const Team* team = PlayerData::Current().m_teamSystem->GetTeam(GameManager::Mode());
    const std::shared_ptr<TeamManager> manager = team ? team->GetTeamManager() : nullptr;
    if (!manager) return {};
    const std::string count = powerStatsCount < 0 ? "" : "#" + std::to_string(powerStatsCount);
    return fmt::format("{}|{}|{}|{}{}", EnumText(manager->m_eNames), EnumText(manager->m_ManagerClass),
                       manager->m_currentRank, manager->m_currentLevel, count);
}

std::string QVA::GetManagerInfoWithSet(int powerStatsCount)
{
    std::string info = GetManagerInfo(powerStatsCount);
    if (!info.empty()) info.insert(info.find('|'), GetManagerSetSuffix());
    return info;
}

const char* QVA::ResultOfFight(bool isWon)
{
    const LevelManager* level = KRN::MyLevelManager.Get();
    return level && level->m_fightQuit ? "Quit" : isWon ? "Win" : "Loss";
}

std::string QVA::GetWinBy() { return std::to_string(QuickTimeEvents::_info.winByForQVA); }

std::string QVA::GetAbilityStrings(const DynamicAbility& ability)
{
    constexpr size_t most = 8;
    const auto& groups = ability.m_abilityGroupList;
    if (groups.empty() || groups.size() > most) return {};
    std::vector<std::string> texts(most);
    for (size_t i = 0; i < groups.size(); ++i)
        texts[i] = EnumText(groups[i].m_ability) + "|" + EnumText(groups[i].m_abilityTrigger);
    return Text::Join(texts, ";");
}

// --- Rewards

static int FirstOf(const QVA::Items& items, eCurrency currency)
{
    const auto found = std::ranges::find_if(items, [&](const RewardItem& item) {
        return item.m_ItemCategory == eItemCategory::CURRENCY && item.m_subType1 == static_cast<int>(currency);
    });
    return found == items.end() ? 0 : found->m_quantity;
}

QVA::FightPay QVA::PayOf(const NodeFight& fight, eGameMode mode)
{
    const BeltBonus* belt = PlayerData::Current().m_activeBeltBonusList->GetActiveBelt(mode);
    const bool hasBelt = belt && belt->IsActive();
    const Items sure = Utility::GenerateValidRewardList(fight.m_reward.m_ItemList, 1.0f);
    const Items forBelt =
        hasBelt ? Utility::GenerateValidRewardList(fight.m_beltBonusReward.m_ItemList, 1.0f) : Items();
    const auto amount = [&](eCurrency currency) {
        const float multiplier = hasBelt ? belt->m_multiplier : 1.0f;
        return static_cast<int>(static_cast<float>(FirstOf(sure, currency)) * multiplier) + FirstOf(forBelt, currency);
    };
    return {.things = static_cast<int>(sure.size()),
            .beltThings = static_cast<int>(forBelt.size()),
            .xp = XpIn(sure),
            .beltXp = XpIn(forBelt),
            .gold = amount(eCurrency::Gold),
            .cash = amount(eCurrency::Cash),
            .hasBelt = hasBelt,
            .belts = fmt::format("{}|{}", belt ? 1 : 0, hasBelt ? "YES" : "NO")};
}
