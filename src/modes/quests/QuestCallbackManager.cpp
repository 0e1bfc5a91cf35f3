#include "modes/quests/QuestCallbackManager.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/data/Texts.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/TutorialManager.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "items/ItemEvents.h"
#include "items/tables/ItemTables.h"
#include "modes/events/AllianceEvents.h"
#include "modes/events/EventManager.h"
#include "modes/quests/TaskBase.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "ui/framework/PanelNotification.h"

using enum eQuestTaskTypes;

namespace {

/// Makes a happening with the data that every match has.
Happening HappeningInFight(eQuestTaskTypes type, const CharacterDetails* who = nullptr, double amount = 1.0)
{
    Happening happening{.type = type, .amount = amount, .who = who, .mode = GameManager::Mode()};
    if (happening.mode == eGameMode::PVE_EVENT || happening.mode == eGameMode::CAMPAIGN_EVENT) {
        happening.event = EventManager::Current().CurrentEvent().get();
        if (ModeProgression::current) happening.difficulty = ModeProgression::current->GetPlace().target;
    }
    if (const FightBase* fight = GameManager::CurrentFight()) {
        happening.fightType = fight->m_fightType;
        happening.matchType = fight->m_matchType;
    }
    return happening;
}

void Report(const Happening& happening)
{
    if (!DeterminismMode::IsResimulating()) Happening::OnDone(happening);
}

/// Whether the fight isn't the player's own: a match between two computers, or a replay behind the results.
bool IsNotPlayersFight()
{
    return (KRN::MyLevelManager && KRN::MyLevelManager->m_isForShow) ||
           UIManager::GetStateGame() == UIManager::GameState::RESULTS;
}
/// Reports something that happened in a fight. Training against a dummy doesn't count.
void ReportInFight(const Happening& happening)
{
    if (IsNotPlayersFight() || GameManager::Mode() == eGameMode::TRAINING) return;
    DeterminismMode::CallWhenCertain([happening] { Happening::OnDone(happening); });
}

const CharacterDetails* FighterInRing(const Ptr<TagTeam>& team)
{
    const Ptr<CharacterDetails> fighter = team ? team->GetPlayerDetails(team->m_currentPlayerIndex) : nullptr;
    return fighter.Get();
}

eTaskAction ActionOf(eAbilityTriggerType trigger)
{
    using enum eAbilityTriggerType;
    switch (trigger) {
    case BLOCK_SUCCESS:
        return eTaskAction::BLOCK_SUCCESS;
    case TAP_SWIPE_SUCCESS:
        return eTaskAction::STRIKES_SUCCESS;
    case PIN_BREAK:
        return eTaskAction::PIN_BREAK_SUCCESS;
    case TAUNT_SUCCESS:
        return eTaskAction::TAUNT_SUCCESS;
    case PARRY_SUCCESS:
        return eTaskAction::PARRY_SUCCESS;
    case DODGE_SUCCESS:
        return eTaskAction::DODGE_SUCCESS;
    case TAG_SUCCESS:
        return eTaskAction::TAG_SUCCESS;
    default:
        return eTaskAction::NONE;
    }
}

struct Place
{
    UIManager::MenuState screen;
    eQuestVisitSectionType section;
};
/// Where the sections are to which tasks send the player. Of several on one screen, the first is what it opens with.
constexpr Place places[] = {{UIManager::MenuState::SQUAD, eQuestVisitSectionType::TEAM_PAGE},
                            {UIManager::MenuState::SQUAD, eQuestVisitSectionType::MANAGER_TAB},
                            {UIManager::MenuState::SQUAD, eQuestVisitSectionType::TALENT_TREE},
                            {UIManager::MenuState::STORE, eQuestVisitSectionType::STORE},
                            {UIManager::MenuState::SOCIAL, eQuestVisitSectionType::MAIL},
                            {UIManager::MenuState::OBJECTIVES, eQuestVisitSectionType::SEASON},
                            {UIManager::MenuState::COLLECTION, eQuestVisitSectionType::COLLECTIONS}};

eQuestVisitSectionType SectionOf(UIManager::MenuState screen)
{
    const Place* place = std::ranges::find(places, screen, &Place::screen);
    return place == std::end(places) ? eQuestVisitSectionType::NONE : place->section;
}

}

QuestCallbackManager::QuestCallbackManager()
{
    auto on = [this](auto& event, auto handler) { m_listening.push_back(event.Connect(handler)); };
    on(LevelManager::OnMatchEnded, [](double, bool hasWon) { OnMatchEnded(hasWon); });
    on(LevelManager::OnSharedMatchEnded, OnMatchEnded);
    on(HealthManager::OnDamageDone, [](float damage, const CharacterDetails& who) {
        ReportInFight(HappeningInFight(INFLICT_DAMAGE, &who, damage));
    });
    on(ControlsScript::OnSpecialDone, [](const CharacterDetails& who, eCardTier tier, bool hasTurnedRound) {
        Happening special = HappeningInFight(PERFORM_SPECIALS, &who);
        special.kind = static_cast<int>(tier);
        special.flag = hasTurnedRound;
        ReportInFight(special);
    });
    on(CharacterDetails::OnActionDone, OnActionDone);
    on(CharacterDetails::OnLevelUpFromTo, [](const CharacterDetails& who, int from, int to) {
        Report({.type = CHAR_LVL_UP, .amount = static_cast<double>(to - from), .who = &who});
    });
    on(CharacterDetails::OnRankUp, [](const CharacterDetails& who) { Report({.type = CHAR_RANK_UP, .who = &who}); });
    on(COwnedCharacter::OnOverdriven, [](const CharacterDetails& who, int steps, bool byMaterial) {
        const eOverdriveType how = byMaterial ? eOverdriveType::USE_MATERIAL : eOverdriveType::USE_DUPLICATE;
        Report(
            {.type = OVERDRIVE_CHAR, .amount = static_cast<double>(steps), .who = &who, .kind = static_cast<int>(how)});
    });
    on(EventData::OnProgressScoreSubmittedEvent, [](const EventData& event, double points, double, const std::string&) {
        const bool counts = event.mode != eGameMode::QUEST && event.mode != eGameMode::ALLIANCE_EVENT &&
                            // tasks that ask for points in events don't count the points that tasks give, and those
                            // that an alliance earns together
                            !AllianceEvents::IsAllianceEvent(event);
        if (counts) Report({.type = EVENT_POINTS, .amount = points, .mode = event.mode, .event = &event});
    });
    on(EventManager::OnPlaced, [](const EventData& event, const QV_GameScore& you) {
        Report(
            {.type = REACH_LB_RANK, .mode = event.mode, .event = &event, .rank = you.rank, .ranked = you.totalEntries});
    });
    on(ItemEvents::OnUseItem, [](const ItemId& item, int count) { OnItem(item, count, false); });
    on(ItemEvents::OnEarnItem, [](const ItemId& item, int count) { OnItem(item, count, true); });
    on(MapProgression::OnEpisodeCompleted, [](const MapProgression& map) {
        Report({.type = EPISODE_COMPLETION, .mode = map.Mode()});
        if (const auto* story = dynamic_cast<const StoryModeProgressionData*>(&map))
            Report({.type = COMPLETE_SP_STORY_EPISODE,
                    .place = {story->StoryIndex(), map.GetPlace().season, map.GetPlace().episode}});
    });
    on(UIManager::OnMenuUITransitionEvent, [](UIManager::MenuState screen) { VisitSection(SectionOf(screen)); });
}

void QuestCallbackManager::MarkProgress(eSave section, bool isDone)
{
    isDone || !KRN::MyLevelManager ? PlayerSaveData::MarkDirty(section) : PlayerSaveData::MarkForLater(section);
}

/// Shows a notification about a task, which replaces the last one about the same task. Completed tasks are shown in
/// green.
void QuestCallbackManager::ShowProgress(const std::string& title, const std::string& text, const TaskBase& task,
                                        int completions, std::function<void()> open)
{
    // notes of the first lessons would all come at once when the lessons are over
    if (TutorialManager::teaches && !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    const int points = task.m_TaskDefn.m_RwdPoints * completions;
    const std::string progress =
        completions > 0 ? Text::Format("[6BE38A]{0}[-]", task.TaskProgress()) : task.RoundProgress();
    const std::string told = points > 0
                                 ? Texts::Format("k_OBJ_TASK_POINTS", text, Text::Format("[6BE38A]+{0}[-]", points))
                                 : text + ": " + progress;
    constexpr int ofWhatIsDone = 5, inPassing = -1;
    PanelNotification::AddMessage(title + text, title, told, 1.75f, completions > 0 ? ofWhatIsDone : inPassing).Open =
        std::move(open);
}

UIManager::MenuState QuestCallbackManager::ScreenOf(eQuestVisitSectionType section)
{
    const Place* place = std::ranges::find(places, section, &Place::section);
    return place == std::end(places) ? UIManager::MenuState::NULL_ : place->screen;
}

void QuestCallbackManager::VisitSection(eQuestVisitSectionType section)
{
    if (section != eQuestVisitSectionType::NONE) Report({.type = VISIT_SECTION, .kind = static_cast<int>(section)});
}

void QuestCallbackManager::OnMatchEnded(bool hasWon)
{
    const TagManager& teams = TagManager::Current();
    Ptr<TagTeam> own = teams.m_playerTagTeam, other = teams.m_opponentTagTeam;
    // on this device, the player's team is the second one, since the match is hosted by another device
    if (!KRN::IsLocal(1)) std::swap(own, other);
    const ControlsScript* winner = own ? own->GetActivePlayer() : nullptr;
    if (hasWon) {
        Happening win = HappeningInFight(FIGHT_WIN_AGAINST_OPP, FighterInRing(other));
        win.finish = winner ? QuickTimeEvents::FinishOf(*winner) : eQTEType::NONE;
        const auto* map = dynamic_cast<const MapProgression*>(ModeProgression::current.get());
        win.flag = map && map->HasLostHere();
        Report(win);
        win.type = FIGHT_WIN_FIGHT_TYPE;
        win.who = FighterInRing(own);
        Report(win);
    }
    Report(HappeningInFight(PLAY_ONE_MATCH));
}

void QuestCallbackManager::OnActionDone(const CharacterDetails& who, eAbilityTriggerType trigger)
{
    Happening action = HappeningInFight(PERFORM_ACTION, &who);
    action.kind = static_cast<int>(ActionOf(trigger));
    if (action.kind > 0) ReportInFight(action);
}

void QuestCallbackManager::OnItem(const ItemId& item, int count, bool isEarned)
{
    Happening use{.type = USE_ITEM, .amount = static_cast<double>(count), .flag = isEarned, .item = item};
    const bool hasKind = item.category == eItemCategory::BOOSTS || item.category == eItemCategory::HEAL_REVIVE_KIT ||
                         item.category == eItemCategory::ALLIANCE_HEAL_REVIVE_KIT;
    if (const ItemRules* rules = hasKind ? ItemTables::Current().Rules(item) : nullptr) use.item.subtype2 = rules->kind;
    Report(use);
    if (item.category != eItemCategory::GACHA || isEarned) return;
    use.type = OPEN_LOOTCASE;
    use.kind = item.subtype1;
    Report(use);
}
