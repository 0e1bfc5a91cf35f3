#include "modes/quests/TaskRules.h"

#include "items/kinds/GachaType.h"
#include "modes/events/EventData.h"
#include "modes/quests/TaskDefinition.h"
#include "roster/CharacterDetails.h"
#include "roster/Happening.h"
#include "roster/kinds/eShowType.h"

#include <algorithm>
#include <cmath>
#include <iterator>

using enum eQuestTaskTypes;

namespace {

bool IsOfEvent(const TaskDefinition& task, const Happening& happening)
{
    return task.m_strParam1.empty() || (happening.event && happening.event->eventTag == task.m_strParam1);
}

bool FitsWin(const TaskDefinition& task, const Happening& happening)
{
    return IsOfEvent(task, happening) && !(task.m_BoolParam1 && happening.flag);
}

bool FitsSpecial(const TaskDefinition& task, const Happening& happening)
{
    return IsOfEvent(task, happening) && task.m_BoolParam1 == happening.flag;
}

bool FitsStory(const TaskDefinition& task, const Happening& happening) { return task.m_intParams == happening.place; }

/// Whether the player's or the alliance's place on a leaderboard is good enough for the task. A bound below 1 means
/// that every place is.
bool FitsPlace(const TaskDefinition& task, const Happening& happening)
{
    // which leaderboards the task accepts: those of players, or those of alliances; with any other number, both
    constexpr int ofPlayers = 1, ofAlliances = 2;
    if (const int boards = task.m_EnumParams[2]; boards == (happening.flag ? ofPlayers : ofAlliances)) return false;
    const auto [events, first, last] = task.m_intParams;
    const float percent = task.m_floatParam1;
    switch (static_cast<eRankType>(task.m_EnumParams[1])) {
    case eRankType::Rank:
        return first < 1 || happening.rank <= first;
    case eRankType::RankRange:
        return (first < 1 && last < 1) || (first <= happening.rank && happening.rank <= last);
    case eRankType::RankTopPerc:
        return percent < 1.0f || static_cast<float>(happening.rank) <=
                                     std::max(std::ceil(percent * 0.01f * static_cast<float>(happening.ranked)), 1.0f);
    default:
        return true;
    }
}

/// Numbers in a task by which it accepts any subtype of an item of this category. Negative numbers mean this for every
/// category.
struct AnySubtype
{
    eItemCategory category;
    int none = -1, first = -1, second = -1;
    bool hasSecond = true;
};
constexpr AnySubtype anySubtypes[] = {
    {eItemCategory::CHAR_LEVELUP_MATERIAL, 0, 8, 7},
    {eItemCategory::CHAR_RANKUP_MATERIAL, 0, 8, 8},
    {eItemCategory::CURRENCY, -1, 14, -1, false},
    {eItemCategory::HEAL_REVIVE_KIT, -1, 16, -1, false},
    {eItemCategory::BOOSTS, 0, 24, 5},
    {eItemCategory::GACHA, -1, 2781, -1, false},
    {eItemCategory::ENERGY_REFILLS, -1, 2, 3},
    {eItemCategory::ALLIANCE_HEAL_REVIVE_KIT, -1, 16, 2},
    {eItemCategory::AUTO_WIN_TICKET, -1, 13, -1, false},
    {eItemCategory::ALLIANCE_BOOSTS, 0, 15, 4},
};

/// Whether the item counts for the task: a currency when it is earned or spent, as the task says; another item when it
/// is used.
bool FitsItem(const TaskDefinition& task, const Happening& happening)
{
    const ItemId wanted = TaskRules::ItemOf(task), &item = happening.item;
    const bool counts =
        item.category == eItemCategory::CURRENCY ? happening.flag == task.m_BoolParam1 : !happening.flag;
    const auto fits = [](int subtype, int given) { return subtype == -1 || subtype == given; };
    return counts && (wanted.category == eItemCategory::NONE || wanted.category == item.category) &&
           fits(wanted.subtype1, item.subtype1) && fits(wanted.subtype2, item.subtype2);
}

constexpr int anyLootCase = static_cast<int>(GachaType::MAX);
constexpr TaskRules allRules[] = {
#define ROW(...) {__VA_ARGS__},
#include "modes/quests/TaskRules.inc"
#undef ROW
};

/// Whether `value` is the one that the task wants. The wanted value is the task's parameter with the number
/// `criterion`, counted from 1. Any value fits if `criterion` is 0, or if the parameter is `any` or `none`.
bool Fits(const TaskDefinition& task, int criterion, int value, int any, int none)
{
    if (criterion == 0) return true;
    const int wanted = task.m_EnumParams[static_cast<size_t>(criterion - 1)];
    return wanted == value || wanted == any || wanted == none;
}
template <class E> bool Fits(const TaskDefinition& task, int criterion, E value, E none = E::NONE)
{
    return Fits(task, criterion, static_cast<int>(value), static_cast<int>(E::MAX), static_cast<int>(none));
}

/// Returns as which mode a fight counts for the task: a fight of a campaign counts as one in an event if the task asks
/// for that. `criterion` is the number of the task's parameter that names the mode, as in `Fits`.
eGameMode ModeFor(const TaskDefinition& task, int criterion, eGameMode mode)
{
    const bool wantsEvents = criterion > 0 && task.m_EnumParams[static_cast<size_t>(criterion - 1)] ==
                                                  static_cast<int>(eGameMode::PVE_EVENT);
    return wantsEvents && mode == eGameMode::CAMPAIGN_EVENT ? eGameMode::PVE_EVENT : mode;
}

}

const TaskRules& TaskRules::Of(eQuestTaskTypes type)
{
    static constexpr TaskRules plain;
    const auto* rules = std::ranges::find(allRules, type, &TaskRules::type);
    return rules == std::end(allRules) ? plain : *rules;
}

bool TaskRules::FitsCharacter(const TaskDefinition& task, const CharacterDetails& who) const
{
    const auto& shows = who.m_ShowList;
    auto isOfShow = [&] {
        return std::ranges::any_of(shows, [&](eShowType given) { return Fits(task, show, given); });
    };
    return Fits(task, character, who.m_eNames, eCharacterNames::None) && Fits(task, rarity, who.m_characterRarity) &&
           Fits(task, color, who.m_characterColors, eCharacterColors::TRANSPERENT) &&
           (Fits(task, show, eShowType::NONE) || isOfShow());
}

std::optional<TaskCharacter> TaskRules::CharacterOf(const TaskDefinition& task) const
{
    const bool isOpponent = type == FIGHT_WIN_AGAINST_OPP;
    if (isOpponent || character == 0 || rarity == 0) return std::nullopt;
    const auto numberOf = [&](int criterion) { return task.m_EnumParams[static_cast<size_t>(criterion - 1)]; };
    const TaskCharacter who{static_cast<eCharacterNames>(numberOf(character)), static_cast<eRarity>(numberOf(rarity))};
    const bool isAnybody = who.Name <= eCharacterNames::None || who.Name >= eCharacterNames::MAX;
    const bool hasAnyStars = who.Rarity <= eRarity::NONE || who.Rarity >= eRarity::MAX;
    return isAnybody || hasAnyStars ? std::nullopt : std::optional(who);
}

ItemId TaskRules::ItemOf(const TaskDefinition& task)
{
    const auto category = static_cast<eItemCategory>(task.m_EnumParams[0]);
    // without a category, subtypes mean nothing
    if (category == eItemCategory::NONE || category == eItemCategory::MAX) return {};
    const auto* known = std::ranges::find(anySubtypes, category, &AnySubtype::category);
    const AnySubtype any = known == std::end(anySubtypes) ? AnySubtype{category} : *known;
    const int first = task.m_intParams[1], second = task.m_intParams[2];
    const bool isAnyFirst = first < 0 || first == any.none || first == any.first;
    const bool isAnySecond = !any.hasSecond || second < 0 || second == any.second;
    return {category, isAnyFirst ? -1 : first, isAnySecond ? -1 : second};
}

bool TaskRules::Counts(const TaskDefinition& task, const Happening& happening) const
{
    return Fits(task, kind, happening.kind, anyKind, noKind) && Fits(task, mode, ModeFor(task, mode, happening.mode)) &&
           Fits(task, difficulty, happening.difficulty, eDifficulty::MAX) &&
           Fits(task, fightType, happening.fightType) && Fits(task, matchType, happening.matchType) &&
           Fits(task, finish, static_cast<int>(happening.finish), 3, 0) &&
           (!happening.who || FitsCharacter(task, *happening.who)) && (!fits || fits(task, happening));
}
