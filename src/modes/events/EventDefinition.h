// An event as its league describes it. Leagues are read again while the game runs, so this holds nothing about the
// player's progress: that is in EventData.
#pragma once

#include "engine/data/Json.h"
#include "game/kinds/eGameMode.h"
#include "game/kinds/eVersusMode.h"
#include "modes/events/EventBrackets.h"
#include "modes/events/EventKinds.h"
#include "modes/events/FeaturedCharacters.h"
#include "modes/events/ModeData.h"
#include "modes/events/RwdData.h"

class EventReader;
class QV_League;

struct EventRewardLists
{
    std::vector<RwdData> rankRewards, allianceRewards;
    std::vector<RwdData> progressRewards; // sorted by rising points
    std::vector<RwdData> generalRewards, fightRewards;
};

/// Limits the rewards of one leaderboard to players who stand well enough on another one.
struct RewardEligibilityData
{
    std::string rewards; // name of the list whose rewards are limited
    std::string lb_tag;  // tag of the leaderboard on which the player must stand well enough to get these rewards
    std::vector<RwdCondition> conditions;

    static std::optional<RewardEligibilityData> Read(const Json& gate);
};

/// A target that an alliance must reach together in one of the event's fights. Its text "x15;>=;5000" means: at least
/// 5000 points of the score that has the name "x15".
struct CooperativeTargetData
{
    std::string id; // the id by which rewards name the target; if empty, its place in the list
    // what the members must reach together in the fight; if it is empty, they must win the fight
    RwdCondition condition;

    static std::optional<CooperativeTargetData> Read(const Json& target);
};

// An event's settings in the table of leagues.
struct EventDefinition
{
    // --- Kind and looks

    eGameMode mode = eGameMode::NONE;
    eVersusMode objective = eVersusMode::NONE;             // the mode of versus and cage events
    eQuestType objQuestMode = eQuestType::NONE;            // the type of a quest; other events don't use it
    ePvEEventMode pveModeObjective = ePvEEventMode::CLASS; // for events on a map: the kind of event
    std::string category;
    int priority = 0; // place in lists: events with a higher priority come first
    std::string eventTag;
    ModeData modeData;
    FeaturedCharacters featuredCharacter;
    FeaturedManager featuredManager;
    std::string featuredSuperstarOffer;

    // --- Rules

    // only wrestlers of the player's show may take part, and loot cases in the rewards are those of this show; see
    // PlayerTeamSystem
    bool m_isTeamSelect = false;
    bool m_isHealReviveDisabled = false;
    bool IsSingleFight = false; // At rest: events that consist of a single fight
    bool m_bSponsored = false;
    int minCR = 0;              // lowest allowed rating of the player's team
    double maxDeltaScore = 0.0; // most points that a single fight can bring; 0: no limit
    double minScoreForLB = 0.0;
    int milestoneRewardsEventEnd = 0; // above 0: milestone rewards are paid when the event ends
    std::vector<GroupConfig> groupConfigs;
    bool GroupFollowsPlayer = false; // the player's group is chosen anew each time the player starts the event's map
    std::vector<MinScoresConfig> minScoreConfigs;

    Json extra; // the league's other settings, from which modes read their own
    bool CanReplay = false;
    int ConfigSlotCount = -1; // places in the team; -1: as many as usual
    bool SequentialDifficulty = false;
    bool EnableDifficultyScaling = false;
    // At rest: quests whose single task can be repeated; now, each task is done only once
    bool IsSingleObjOneTimeQuest = false;

    // --- Fights

    std::string missionData;   // the packed episode or campaign, or the name of its packaged file
    std::string missionForAll; // the mission (episode or campaign) of players whose group has none of its own
    std::vector<MissionDataSet> missionDataCollection;
    std::vector<CooperativeTargetData> cooperativeTargets;
    bool IsEndlessEvent = false; // the event's maps can be repeated without limit, and no end is shown
    std::string nodeLinkData, nodeInfluenceData;
    std::string mlSwitchesData; // which trained computer players the player meets, by the number of wins in a row

    // --- Rewards, and the leaderboards that decide them

    EventRewardLists allRewards; // rewards of all groups
    std::string ranked_lb_tag, alliance_lb_tag, progress_lb_tag, general_lb_tag, fight_lb_tag;
    std::string ranked_lb_id, alliance_lb_id, progress_lb_id, general_lb_id, fight_lb_id;
    std::vector<RewardEligibilityData> rewardEligibility;

    bool HasLBRewards() const;
    /// Reads the league's settings. After a failure this object must not be used.
    Result<void> Read(const QV_League& league);
    /// Uses the mission (episode or campaign) that is meant for the player's group, if there is one.
    void ChooseMission(const std::string& group);

private:
    Result<void> ReadSettings(const Json& data);
    void ReadMode(EventReader& read);
    void ReadMission(EventReader& read);
    void ReadExtra();
    Result<void> ReadRewards(const Json& data);
    void FindLeaderboards(const QV_League& league);
};
