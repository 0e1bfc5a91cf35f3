// Reports about campaigns. A campaign has difficulties, each difficulty has events, and each event has a map of nodes.
#include "game/GameManager.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/RewardShapes.h"
#include "items/kinds/eDifficulty.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventManager.h"

using namespace Reports;

/// The player's current event, without its node.
static std::string CampaignEventPlace()
{
    // The text must still hold its node here, because the last step cuts it off at "_NODEx".
    const std::string place = QVA::GetCampaignModeStatus();
    const auto campaign = CampaignEventProgressionData::Of(EventManager::EventBeingPlayed(eGameMode::CAMPAIGN_EVENT));
    // Without a place the result would begin with a bare bar, and without progression data there
    // is no episode index to read. Either case gives an empty text.
    if (place.empty() || !campaign) return {};
    // The search runs from the end, so only the last "_NODEx" and what follows it are dropped:
    // "A_NODEx3" on HARD becomes "A|HARD". If the mark is absent, rfind returns npos and substr
    // keeps the whole text.
    return place.substr(0, place.rfind("_NODEx")) + "|" +
           EnumText(static_cast<eDifficulty>(campaign->m_currentEpisodeIndex));
}

// Rows about a single node start with @campaignPlace. The two rows whose names contain `part` use
// @campaignEvent instead, which has no node.
void CampaignReports()
{
    AddValue("campaignEvent", CampaignEventPlace);
    // Field indexes count from 0 and must stay below the row's number of fields: CE_Exit_Event has
    // 2 and fills 0 and 1. The row with Switch::None is sent even while BlockAllQVA is set, though
    // IsNothingNew still holds it back.
    AddRows({
        {"OnCENodeSelection_EXT", "CE_Node_Selection", 11,
         "0 @campaignPlace, 1 node:reward, 2 node:rewardBox, 3 node:rewardKind, 6 @level, 9 cost|@energyOfMost",
         RewardShapes::ofNode},
        {"OnCENodeSelection_EXT_Ability", "CE_Node_Selection_Abilities", 11,
         "0 @campaignPlace, 1 node:opponents, 2 node:abilities, 10 node:rewardXp", Switch::None},
        {"OnCENodeRequirement_EXT", "CE_Node_Req", 11, "0 @campaignPlace, 1 isEligible?Yes:No, 2 node:rules"},
        {"OnCEBeginEpisode_EXT", "CE_Begin_Event", 5,
         "0 @campaignPlace, 1 @xpStatus, 2 @episodeName, 3 choice, 4 @manager", RewardShapes::withTeam},
        {"OnCE_Exit_Episode_EXT", "CE_Exit_Event", 2, "0 @campaignPlace, 1 leaves?Yes:Cancel"},
        {"OnCEFightStart_EXT", "CE_Fight_Start", 11,
         "0 @campaignPlace, 1 @fighters, 2 @opponents, 4 @behaviours, 5 @difficulties, 6 @xpStatus, 7 @synergy, "
         "8 @boosts, 9 @energyOfMost, 10 @manager"},
        {"OnCE_FightEnd_EXT", "CE_Fight_End", 11,
         "0 @campaignPlace, 1 @fighters, 2 @opponents, 3 rewards, 4 result, 5 minutes, 6 xp:earned, "
         "7 @hasSynergy|@usesBot, 8 belts, 9 shards, 10 @managerAfter",
         RewardShapes::ofFight},
        {"OnCEFightReward_EXT", "CE_Fight_", 1, "0 @campaignPlace", RewardShapes::inThree},
        {"OnCE_Part_Reward", "='CE_'+part+'_'", 1, "0 @campaignEvent", RewardShapes::inThree},
        {"OnCE_Part_End", "='CE_'+part+'_End'", 11, "0 @campaignEvent, 6 rewards:xpStatus", RewardShapes::forEachMoney},
    });
}
