// The description of a task that the player reads: "Win 3 matches in the story with Titan".
#include "engine/data/Texts.h"
#include "fight/episodes/EpisodeDifficulty.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"
#include "fight/kinds/eQTEType.h"
#include "fight/texts/GameNames.h"
#include "game/kinds/eGameMode.h"
#include "items/eItemCategory.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eDifficulty.h"
#include "items/kinds/eRarity.h"
#include "modes/events/EventManager.h"
#include "modes/quests/TaskBase.h"
#include "modes/quests/TaskRules.h"
#include "modes/story/StoryNames.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eShowType.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <cmath>

using enum eQuestTaskTypes;

namespace {

/// Builds a sentence from its parts, which are separated by spaces.
class Words
{
public:
    Words& operator<<(const std::string& word)
    {
        if (!word.empty()) m_text += (m_text.empty() ? "" : " ") + word;
        return *this;
    }
    std::string Text() const { return m_text; }

private:
    std::string m_text;
};

/// Returns the key of the plural form for this count. Texts may have forms of their own for one, and in some languages
/// for two and for numbers that end in 3 to 10.
std::string FormOf(const std::string& key, double count)
{
    const double end = std::fmod(count, 100.0);
    const char* form = count == 1.0 ? "_SINGLE" : count == 2.0 ? "_DUAL" : end >= 3.0 && end <= 10.0 ? "_FEW" : "";
    return Texts::Has(key + form) ? key + form : key;
}

template <class... Args> std::string Counted(const std::string& key, double count, const Args&... args)
{
    return Texts::Format(FormOf(key, count), count, args...);
}

/// Returns what the task asks for, such as a mode; absent if any value will do. `criterion` is the place of this value
/// in the task's m_EnumParams, counted from 1; 0: this kind of task has no such value.
template <class E> std::optional<E> Asked(const TaskDefinition& task, int criterion, E none = E::NONE)
{
    if (criterion == 0) return std::nullopt;
    const auto value = static_cast<E>(task.m_EnumParams[static_cast<size_t>(criterion - 1)]);
    return value == none || value == E::MAX ? std::nullopt : std::optional(value);
}

std::string WhereText(const TaskRules& rules, const TaskDefinition& task)
{
    if (rules.mode == 0) return {};
    Words where;
    const eGameMode mode = Asked<eGameMode>(task, rules.mode).value_or(eGameMode::NONE);
    const std::string own = "k_QUEST_IN_" + EnumText(mode);
    if (const EventManager::EventPtr event = EventManager::Current().GetEventWRTEventTag(task.m_strParam1))
        where << Texts::Format("k_QUEST_GAMEMODE", event->league->name);
    else if (Texts::Has(own))
        where << Texts::Get(own);
    else if (const std::string name = GameTexts::GetModeName(mode); !name.empty())
        where << Texts::Format("k_QUEST_GAMEMODE", name);
    if (const auto difficulty = Asked(task, rules.difficulty, eDifficulty::MAX))
        where << Texts::Format("k_QUEST_DIFFICULTY", EpisodeDifficulty::GetDifficultyText(*difficulty));
    return where.Text();
}

/// Describes the wrestler whom a task asks for: "Titan at one star" or "a Powerhouse from Torvel".
std::string WhoText(const TaskRules& rules, const TaskDefinition& task)
{
    const auto character = Asked(task, rules.character, eCharacterNames::None);
    const auto color = Asked(task, rules.color, eCharacterColors::TRANSPERENT);
    const auto show = Asked<eShowType>(task, rules.show);
    const auto rarity = Asked<eRarity>(task, rules.rarity);
    if (!character && !color && !show && !rarity) return {};
    // a character's name says enough, so the class isn't added
    std::string who = character ? GameTexts::GetCharacterName(*character)
                      : color   ? Texts::Format("k_QUEST_TEXT_OF_CLASS", GameTexts::GetClassName(*color))
                                : Texts::Get("k_QUEST_TEXT_SUPERSTAR");
    if (show) who = Texts::Format("k_QUEST_TEXT_OF_SHOW", who, GameTexts::GetShowTypeName(*show));
    const int stars = rarity ? CharacterDetails::GetCharacterStars(*rarity) : 0;
    return stars > 0 ? Counted("k_QUEST_TEXT_OF_STARS", stars, who) : who;
}

std::string TextIfNamed(const char* lead, const std::string& who)
{
    return who.empty() ? who : Texts::Format(lead, who);
}

std::string WinText(const TaskRules& rules, const TaskDefinition& task)
{
    Words kind;
    if (const auto fight = Asked<eFightType>(task, rules.fightType)) kind << GameTexts::GetFightTypeOnly(*fight);
    if (const auto match = Asked<eMatchType>(task, rules.matchType)) kind << GameTexts::GetMatchTypeName(*match);
    const double wins = task.m_intParams[0];
    Words text;
    text << (kind.Text().empty() ? Counted("k_QUEST_FIGHT_WIN", wins)
                                 : Counted("k_QUEST_FIGHT_WIN_FIGHTTYPE", wins, kind.Text()));
    const int finish = task.m_EnumParams[static_cast<size_t>(rules.finish - 1)];
    if (finish == static_cast<int>(eQTEType::PIN_DOWN) || finish == static_cast<int>(eQTEType::SUBMISSION_TAPOUT))
        text << Texts::Get("k_QTE_" + EnumText(static_cast<eQTEType>(finish)));
    text << WhereText(rules, task);
    const bool isAgainst = task.m_eTaskType == FIGHT_WIN_AGAINST_OPP;
    text << TextIfNamed(isAgainst ? "k_QUEST_TEXT_AGAINST" : "k_QUEST_TEXT_WITH", WhoText(rules, task));
    if (isAgainst && task.m_BoolParam1) text << Texts::Get("k_QUEST_WIN_FIRST_ATTEMPT");
    return text.Text();
}

std::string SpecialsText(const TaskDefinition& task)
{
    const std::string doing = task.m_BoolParam1 ? "k_QUEST_PERFORM_REVERSALS" : "k_QUEST_PERFORM_SPECIALS";
    const auto tier = static_cast<eCardTier>(task.m_EnumParams[0]);
    if (!IsSpecialOrCharge(tier)) return Counted(doing, task.m_intParams[0]);
    return Texts::Format(doing + "_TIER", task.m_intParams[0],
                         Texts::Get("k_QUEST_" + EnumText(tier).substr(3) + "_SPECIAL"));
}

std::string LootCaseText(int count, int kind)
{
    const std::string name = PanelMenuItemObject::GetTitle(eItemCategory::GACHA, kind, -1);
    return name.empty() ? Counted("k_QUEST_OPENLOOTCASE", count) : Counted("k_QUEST_OPENLOOTCASE_KIND", count, name);
}

/// Describes the items that the player has to use, earn or spend: "Use Drinks 3 times", "Spend 500 Cash".
std::string ItemText(const TaskDefinition& task)
{
    const ItemId item = TaskRules::ItemOf(task);
    const int count = task.m_intParams[0];
    if (item.category == eItemCategory::GACHA) return LootCaseText(count, item.subtype1);
    if (item.category == eItemCategory::CURRENCY)
        return Texts::Format(task.m_BoolParam1 ? "k_QUEST_EARN_ITEM_1" : "k_QUEST_USE_ITEM_1", count,
                             item.subtype1 == -1
                                 ? Texts::Get("k_QUEST_ANY_CURRENCY")
                                 : GameTexts::GetItemCatName(item.category, item.subtype1, item.subtype2));
    if (item.category == eItemCategory::NONE)
        return Counted("k_QUEST_USE_ITEM_2", count, Texts::Get("k_QUEST_ANY_ITEM"));
    const std::string name =
        item.subtype1 == -1 ? "" : PanelMenuItemObject::GetTitle(item.category, item.subtype1, item.subtype2);
    return Counted("k_QUEST_USE_ITEM_2", count, name.empty() ? GameTexts::GetItemCatName(item.category, -1, -1) : name);
}

std::string PlaceText(const TaskDefinition& task)
{
    const auto [events, first, last] = task.m_intParams;
    const auto rule = static_cast<eRankType>(task.m_EnumParams[1]);
    if (rule == eRankType::RankTopPerc && task.m_floatParam1 >= 1.0f)
        return Counted("k_QUEST_LB_TOP", events, task.m_floatParam1);
    if (rule == eRankType::RankRange && first >= 1 && last >= 1)
        return Counted("k_QUEST_LB_RANK", events, Text::Format("{0}-{1}", first, last));
    if (rule == eRankType::Rank && first >= 1)
        return Counted("k_QUEST_LB_RANK", events, first == 1 ? "1" : Text::Format("1-{0}", first));
    return Counted("k_QUEST_LB_RANK_1", events);
}

/// Describes a place on a leaderboard: the player's own, or that of the player's alliance. If both count, the text
/// doesn't say which.
std::string PlaceOnBoardsText(const TaskDefinition& task)
{
    const std::string boards = "k_QUEST_LB_BOARDS_" + std::to_string(task.m_EnumParams[2]);
    return (Words() << PlaceText(task) << (Texts::Has(boards) ? Texts::Get(boards) : "")).Text();
}

std::string OverdriveText(const TaskRules& rules, const TaskDefinition& task)
{
    Words text;
    text << Counted("k_QUEST_OVERDRIVE", task.m_intParams[0]);
    const auto how = static_cast<eOverdriveType>(task.m_EnumParams[static_cast<size_t>(rules.kind - 1)]);
    if (how != eOverdriveType::NONE) text << Texts::Get("k_QUEST_OVERDRIVE_" + EnumText(how));
    return text.Text();
}

std::string StoryText(const TaskDefinition& task)
{
    const auto [story, season, episode] = task.m_intParams;
    if (story < 0) return Texts::Format("k_QUEST_COMPLETE_EPISODE_ENDLESS_STORY", season + 1, episode + 1);
    return Texts::Format("k_QUEST_COMPLETE_EPISODE_EXTENDED_STORY", season + 1, episode + 1, StoryNames::OfTour(story));
}

}

std::string TaskBase::TaskDescription() const
{
    const TaskRules& rules = TaskRules::Of(m_TaskDefn.m_eTaskType);
    const double count = m_TaskDefn.m_intParams[0];
    if (NeedsMatchesFirst()) return Counted("k_PLAY_ONE_MATCH", count);
    const std::string who = WhoText(rules, m_TaskDefn), where = WhereText(rules, m_TaskDefn);
    auto withWho = [&](const std::string& head, const char* lead = "k_QUEST_TEXT_WITH") {
        return (Words() << head << where << TextIfNamed(lead, who)).Text();
    };
    constexpr const char* countsFor = "k_QUEST_TEXT_COUNTS_FOR";
    switch (m_TaskDefn.m_eTaskType) {
    case FIGHT_WIN_AGAINST_OPP:
    case FIGHT_WIN_FIGHT_TYPE:
        return WinText(rules, m_TaskDefn);
    case CHAR_LVL_UP:
        return withWho(Counted("k_QUEST_LEVELUP", count), countsFor);
    case CHAR_RANK_UP:
        return withWho(Counted("k_QUEST_RANKUP", count), countsFor);
    case OVERDRIVE_CHAR:
        return withWho(OverdriveText(rules, m_TaskDefn), countsFor);
    case OPEN_LOOTCASE:
        return LootCaseText(m_TaskDefn.m_intParams[0], m_TaskDefn.m_EnumParams[0]);
    case USE_ITEM:
        return ItemText(m_TaskDefn);
    case EPISODE_COMPLETION:
        return withWho(Counted(where.empty() ? "k_QUEST_COMPLETE_ANY" : "k_QUEST_COMPLETE_EPISODE", count));
    case PERFORM_SPECIALS:
        return withWho(SpecialsText(m_TaskDefn));
    case INFLICT_DAMAGE:
        return withWho(Texts::Format("k_QUEST_INFLICT_DAMAGE_MAIN", TaskMax()));
    case COMPLETE_SP_STORY_EPISODE:
        return StoryText(m_TaskDefn);
    case PERFORM_ACTION:
        return withWho(Counted("k_QUEST_" + EnumText(static_cast<eTaskAction>(m_TaskDefn.m_EnumParams[0])), count));
    case REACH_LB_RANK:
        return withWho(PlaceOnBoardsText(m_TaskDefn));
    case QUEST_COMPLETER:
        return Counted("k_AD_QUEST_OBJ", TaskMax());
    case PLAY_ONE_MATCH:
        return withWho(Counted("k_PLAY_ONE_MATCH", count));
    case VISIT_SECTION:
        return Texts::Get("k_VISIT_" + EnumText(static_cast<eQuestVisitSectionType>(m_TaskDefn.m_EnumParams[10])));
    case JOIN_ALLIANCE:
        return Texts::Get("k_JOIN_AN_ALLIANCE");
    default: {
        const std::string own = "k_QUEST_" + EnumText(m_TaskDefn.m_eTaskType);
        return Texts::Has(own) ? withWho(Counted(own, count)) : "";
    }
    }
}

std::string TaskDefinition::InfoKey() const
{
    if (!m_info_Key.empty()) return m_info_Key;
    switch (m_eTaskType) {
    case FIGHT_WIN_AGAINST_OPP:
    case FIGHT_WIN_FIGHT_TYPE:
        return WhoText(TaskRules::Of(m_eTaskType), *this).empty() ? "" : "k_TASK_INFO_WINNER";
    case PERFORM_ACTION: {
        const std::string text = "k_TASK_INFO_" + EnumText(static_cast<eTaskAction>(m_EnumParams[0]));
        return Texts::Has(text) ? text : "";
    }
    case PERFORM_SPECIALS:
        return m_BoolParam1 ? "" : "k_TASK_INFO_SPECIALS";
    case REACH_LB_RANK:
        return "k_TASK_INFO_RANKING";
    case USE_ITEM:
        return m_EnumParams[0] == static_cast<int>(eItemCategory::BOOSTS) ? "k_TASK_INFO_DRINKS" : "";
    default:
        return {};
    }
}
