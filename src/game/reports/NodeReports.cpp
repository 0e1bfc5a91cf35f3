// Reports about the nodes of all modes' maps; each mode has reports of its own.
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/kinds/eMoveGender.h"
#include "game/GameManager.h"
#include "game/reports/fields/FightFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/kinds/GachaType.h"
#include "items/tables/Gacha.h"
#include "modes/events/EventManager.h"
#include "modes/story/StoryModeProgressionData.h"
#include "services/analytics/ReportCatalogue.h"

using namespace Reports;

// --- A node in rows: "node:reward"

/// The first reward of the node; null if it has none.
static const RewardItem* FirstReward(const EpisodeNode& node)
{
    // The pointer leads into the node's own list, so use it only while the node exists and its
    // rewards don't change.
    return node.m_nodeReward.m_ItemList.empty() ? nullptr : &node.m_nodeReward.m_ItemList.front();
}

static std::string RewardOf(const EpisodeNode& node)
{
    const RewardItem* reward = FirstReward(node);
    return reward ? QVA::GetItemNameQty(*reward) : "";
}

// Only the first reward is looked at. A box further down the list gives an empty text.
static std::string BoxOf(const EpisodeNode& node)
{
    const RewardItem* reward = FirstReward(node);
    return reward && reward->m_ItemCategory == eItemCategory::REWARD_BOX ? QVA::GetItemNameQty(*reward) : "";
}

static std::string XpStatusOf(const EpisodeNode& node)
{
    const RewardItem* reward = FirstReward(node);
    // The status is requested even if the first reward isn't XP, with a quantity of 0.
    return QVA::GetXPStatus(reward && reward->m_ItemCategory == eItemCategory::XP ? reward->m_quantity : 0);
}

static std::string OpponentsOf(const EpisodeNode& node)
{
    constexpr size_t most = 3;
    QVA::Fighters fighters;
    // The node is constant but the getter isn't, hence the cast. Opponents without details are
    // left out, and the pointers still belong to the opponents.
    for (const OpponentData* opponent : const_cast<EpisodeNode&>(node).GetAllOpponentsList())
        if (opponent->m_characterDetails) fighters.push_back(opponent->m_characterDetails.get());
    // More than three fighters give an empty text, not the first three. Only those with details
    // count, so four opponents of whom one has none are still written.
    return fighters.size() > most ? "" : QVA::GetCharacterInfo_(fighters);
}

template <class T> static std::string NamesOfAll(const std::vector<T>& values)
{
    std::vector<std::string> names;
    for (const T value : values) names.push_back(EnumText(value));
    return Text::Join(names, "+");
}

/// Which wrestlers may enter the node, with one field for each kind of rule.
static std::string RulesOf(const EpisodeNode& node)
{
    const EntryEligibilty& rules = node.m_entryEligibility;
    // All six kinds of rule are written in this order, also the empty ones, so the result has five
    // semicolons and later fields don't move. A row that uses "rules" needs room for six fields.
    const std::vector<std::string> fields = {NamesOfAll(rules.showTypeList), NamesOfAll(rules.moveGender),
                                             NamesOfAll(rules.colorList),    NamesOfAll(rules.characterList),
                                             NamesOfAll(rules.rarityList),   NamesOfAll(rules.overDriveList)};
    return Text::Join(fields, ";");
}

// --- Reports of each mode

static eGameMode ModeOf(const Report& report) { return static_cast<eGameMode>(report.Find("mode")->Number()); }

// Hands the choice on to the row of the current mode, with the same node and cost. Modes without a
// case, such as alliance events, report nothing here.
static void SendNode(const Report& report)
{
    const auto& node = report.Get<EpisodeNode>("node");
    const Value cost = *report.Find("cost");
    switch (ModeOf(report)) {
    case eGameMode::STORY_MODE:
        return Record("OnPveNodeSelection", {{"node", node}, {"cost", cost}});
    case eGameMode::PVE_EVENT:
        return Record("OnEvents_Node_Selection", {{"node", node}, {"cost", cost}});
    case eGameMode::CAMPAIGN_EVENT:
        return Record("OnCENodeSelection_EXT", {{"node", node}, {"cost", cost}});
    default:
        return;
    }
}

// In the story, abilities are reported only on a tour; an ordinary story node with a valid ability
// sends nothing.
static void SendAbilities(eGameMode mode, const EpisodeNode& node)
{
    if (!node.m_dynamicAbility.GetValid()) return;
    const auto story = StoryModeProgressionData::Current();
    if (mode == eGameMode::STORY_MODE && story && story->IsTour())
        Record("OnSPveNodeSelection_EXT_Ability", {{"node", node}});
    if (mode == eGameMode::PVE_EVENT) Record("OnEvents_Node_Selection_Ability", {{"node", node}});
    if (mode == eGameMode::CAMPAIGN_EVENT) Record("OnCENodeSelection_EXT_Ability", {{"node", node}});
}

// Reports the node's entry rules together with whether the player met them. Nodes without valid
// rules send nothing.
static void SendEntryRules(eGameMode mode, const EpisodeNode& node, bool isEligible)
{
    if (!node.m_entryEligibility.GetValid()) return;
    if (mode == eGameMode::STORY_MODE) Record("OnPveNodeRequirement", {{"node", node}, {"isEligible", isEligible}});
    if (mode == eGameMode::PVE_EVENT) Record("OnEvents_Node_Requirement", {{"node", node}, {"isEligible", isEligible}});
    if (mode == eGameMode::CAMPAIGN_EVENT)
        Record("OnCENodeRequirement_EXT", {{"node", node}, {"isEligible", isEligible}});
}

static void SendNodeChoice(const Report& report)
{
    const auto& node = report.Get<EpisodeNode>("node");
    const bool isEligible = report.Find("isEligible")->IsTrue();
    // A refused choice skips the selection, its abilities and its enhancement. Only the entry
    // rules below are then sent, which is why that call is outside this block.
    if (isEligible) {
        SendNode(report);
        SendAbilities(ModeOf(report), node);
        // Enhancements are reported only for PVE_EVENT, though the field exists in nodes of every
        // mode.
        if (ModeOf(report) == eGameMode::PVE_EVENT && node.m_enhancement.enhancementType != eEnhancementType::NONE)
            Record("OnEvents_Node_Selection_Enhancements", {{"node", node}});
    }
    SendEntryRules(ModeOf(report), node, isEligible);
}

static void SendBranch(const Report& report)
{
    const auto& path = report.Get<std::vector<int>>("path");
    const bool isEnd = report.Find("isEnd")->IsTrue();
    if (ModeOf(report) == eGameMode::STORY_MODE) {
        Record("OnSPVE_FightEndBranch", {{"path", path}});
        // The end of a path sends a second event after the one for the branch, with the same path.
        if (isEnd) Record("OnSPVE_BranchPathComplete", {{"path", path}});
    } else if (ModeOf(report) == eGameMode::PVE_EVENT) {
        Record("OnEventsFightEndBranch", {{"path", path}});
        if (isEnd) Record("OnEventBranchPathComplete", {{"path", path}});
    }
}

/// Adds shards, which a won fight of an alliance also brings.
static QVA::Items WithShards(QVA::Items rewards)
{
    // The shards depend on the difficulty of the current progress and not on the report, so this
    // must run while the alliance event is still the current one. The parameter is a copy, which
    // leaves the report's rewards unchanged.
    const int shards =
        Gacha::GetFightRewardShards(eGameMode::ALLIANCE_EVENT, ModeProgression::current->GetPlace().target);
    // Without shards no entry is added, so the reports don't have a reward with quantity 0.
    if (shards > 0)
        rewards.emplace_back(eItemCategory::GACHA_SHARDS, static_cast<int>(GachaType::ALLIANCE_SHARDS), -1, shards);
    return rewards;
}

static void SendFightRewards(const Report& report)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    if (ModeOf(report) == eGameMode::STORY_MODE) Record("OnPveFightReward", {{"rewards", rewards}});
    if (ModeOf(report) == eGameMode::PVE_EVENT) Record("OnEventsFightReward", {{"rewards", rewards}});
    if (ModeOf(report) == eGameMode::CAMPAIGN_EVENT) Record("OnCEFightReward_EXT", {{"rewards", rewards}});
    // This event is also sent by SendDifficultyRewards. The part tells them apart: "Fight" here,
    // "Complete_100" or "Difficulty_Complete" there.
    if (ModeOf(report) == eGameMode::ALLIANCE_EVENT)
        Record("OnAllianceEventPaid", {{"part", "Fight"}, {"rewards", WithShards(rewards)}});
    // From here on, only rival fights are left.
    if (ModeOf(report) != eGameMode::PVP_RIVAL) return;
    Record("OnRivalFightRewards", {{"rewards", rewards}});
    // The count is the number of entries and not of items: two rewards of 50 each give 2.
    Record("OnRivalFightEnd", {{"isWon", true}, {"rewards", rewards}, {"count", rewards.size()}});
}

/// Reports the rewards of a whole event, or of one of its difficulties.
static void SendDifficultyRewards(const Report& report)
{
    const auto& rewards = report.Get<QVA::Items>("rewards");
    const bool isWhole = report.Find("isWhole")->IsTrue();
    // A campaign sends both events for one difficulty and nothing for the whole event.
    if (ModeOf(report) == eGameMode::CAMPAIGN_EVENT && !isWhole) {
        Record("OnCE_Part_Reward", {{"part", "Event"}, {"rewards", rewards}});
        Record("OnCE_Part_End", {{"part", "Event"}, {"rewards", rewards}});
    }
    // Uses the same event as a finished difficulty of PVE_EVENT below, but without the separate
    // event for the reward.
    if (ModeOf(report) == eGameMode::ROAD_TO_GLORY && !isWhole)
        Record("OnEventEpisodeComplete", {{"rewards", rewards}});
    if (ModeOf(report) == eGameMode::ALLIANCE_EVENT) {
        Record("OnAllianceEventPaid",
               {{"part", isWhole ? "Complete_100" : "Difficulty_Complete"}, {"rewards", rewards}});
        // A path is complete with each difficulty, so the reward for the whole event doesn't send
        // this again.
        if (!isWhole) Record("Alliance_Event_Path_Complete");
    }
    if (ModeOf(report) != eGameMode::PVE_EVENT) return;
    // Either way two events go out with the same rewards, first the one for the reward and then
    // the one for completion.
    if (isWhole) {
        Record("OnEventCompleteReward", {{"rewards", rewards}});
        Record("OnEventComplete", {{"rewards", rewards}});
    } else {
        Record("OnEventsEpisodeReward", {{"rewards", rewards}});
        Record("OnEventEpisodeComplete", {{"rewards", rewards}});
    }
}

static void SendExit(const Report& report)
{
    const Value leaves = *report.Find("leaves");
    // An alliance event is reported only if the player really leaves. The other three modes send
    // both answers and pass the value on.
    if (ModeOf(report) == eGameMode::ALLIANCE_EVENT && leaves.IsTrue()) Record("Alliance_Event_Quit");
    if (ModeOf(report) == eGameMode::STORY_MODE) Record("OnPVE_Exit_Episode", {{"leaves", leaves}});
    if (ModeOf(report) == eGameMode::PVE_EVENT) Record("OnEvent_Exit_Episode", {{"leaves", leaves}});
    if (ModeOf(report) == eGameMode::CAMPAIGN_EVENT) Record("OnCE_Exit_Episode_EXT", {{"leaves", leaves}});
}

static void SendTeam(const Report& report)
{
    const Value choice = *report.Find("choice");
    // Any choice other than this exact text counts as going on to the fight, so a new button that
    // doesn't start one must be excluded here too.
    const bool isSure = choice.Text() != "Edit_Team";
    if (ModeOf(report) == eGameMode::PVP_RIVAL && isSure) Record("OnRivalFightBegin");
    if (ModeOf(report) == eGameMode::ALLIANCE_EVENT && isSure) Record("Alliance_Event_Difficulty_Begin");
    // The story is the only mode that also reports "Edit_Team"; its event has the choice as an
    // argument.
    if (ModeOf(report) == eGameMode::STORY_MODE) Record("OnPveBeginEpisode", {{"choice", choice}});
    if (ModeOf(report) == eGameMode::CAMPAIGN_EVENT && isSure) Record("OnCEBeginEpisode_EXT", {{"choice", choice}});
    // Choosing a team costs nothing, hence no currency and a price of 0. The event is passed as a
    // plain pointer, which the shared pointer in this expression keeps valid during the call.
    if (ModeOf(report) == eGameMode::PVE_EVENT && isSure)
        Record("OnEventsBegin", {{"event", EventManager::Current().CurrentEvent().get()},
                                 {"isAllowed", true},
                                 {"step", "Team"},
                                 {"currency", eCurrency::None},
                                 {"price", 0}});
}

// Registers the writers that rows use as "node:reward" and the like, and then the reports that the
// senders above divide among the modes.
void NodeReports()
{
    AddWriter<EpisodeNode>("reward", RewardOf);
    AddWriter<EpisodeNode>("rewardBox", BoxOf);
    // Gives the same text as "rewardBox", but an empty one outside a tour, so a row can be shared
    // by tours and the ordinary story.
    AddWriter<EpisodeNode>("boxOnTour", [](const EpisodeNode& node) {
        const auto story = StoryModeProgressionData::Current();
        return story && story->IsTour() ? BoxOf(node) : std::string();
    });
    AddWriter<EpisodeNode>("rewardKind", [](const EpisodeNode& node) {
        const RewardItem* reward = FirstReward(node);
        return reward ? EnumText(reward->m_ItemCategory) : std::string();
    });
    AddWriter<EpisodeNode>("rewardXp", XpStatusOf);
    AddWriter<EpisodeNode>("opponents", OpponentsOf);
    AddWriter<EpisodeNode>("abilities",
                           [](const EpisodeNode& node) { return QVA::GetAbilityStrings(node.m_dynamicAbility); });
    AddWriter<EpisodeNode>("enhancement", [](const EpisodeNode& node) {
        return EnumText(node.m_enhancement.enhancementType) + "|" + Text::Exact(node.m_enhancement.value);
    });
    AddWriter<EpisodeNode>("enhanced", [](const EpisodeNode& node) {
        using enum eEnhancementPlayer;
        const eEnhancementPlayer who = node.m_enhancement.playerType;
        // Whatever is neither BOTH nor PLAYER is written as "AI".
        return std::string(who == BOTH ? "Both" : who == PLAYER ? "Player" : "AI");
    });
    AddWriter<EpisodeNode>("rules", RulesOf);
    // Nodes 3, 5 and 8 are written as 3|5|8, so a path of any length stays in one field.
    AddWriter<std::vector<int>>("path", [](const std::vector<int>& path) {
        std::vector<std::string> nodes;
        for (const int node : path) nodes.push_back(std::to_string(node));
        return Text::Join(nodes, "|");
    });
    AddValue("episodeName", [] {
        // The value can be requested while there is no game or no episode; it is then empty.
        const GameManager* game = GameManager::m_instance;
        return game && game->m_currentEpisode ? WithoutSemicolons(game->m_currentEpisode->m_episodeName)
                                              : std::string();
    });
    // These rows have no event name and no fields, because nothing is sent under their own names:
    // the sender in Shape records other reports instead. The senders use the results of Find
    // directly, so each argument that they read must be listed in Shape.
    AddRows({
        {"OnNodeSelected", "", 0, "", Shape{"mode, node, isEligible, cost", SendNodeChoice}, Switch::None},
        {"OnBranchTaken", "", 0, "", Shape{"mode, path, isEnd", SendBranch}},
        {"OnNodeFightPaid", "", 0, "", Shape{"mode, rewards", SendFightRewards}},
        {"OnDifficultyPaid", "", 0, "", Shape{"mode, isWhole, rewards", SendDifficultyRewards}},
        {"OnEpisodeExit", "", 0, "", Shape{"mode, leaves", SendExit}},
        {"OnTeamSelected", "", 0, "", Shape{"mode, choice", SendTeam}},
    });
}
