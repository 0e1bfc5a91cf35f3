// The player's progress in the story, and in its tours, whose reports are the same but have other names.
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/RewardShapes.h"
#include "items/kinds/eDifficulty.h"
#include "modes/story/StoryModeProgressionData.h"

#include <fmt/format.h>

using namespace Reports;

// Registers the reports on story episodes, fights, rewards and rivals, using one table for both
// the story and its tours. The current StoryModeProgressionData decides which of the two is meant,
// and it is asked again at each report. Where it is null, the answer is "no tour" and the names of
// places are empty. Most places are filled from the rows' text, while the choice of a rival has a
// function that sends the event itself.
static bool IsTour()
{
    const auto story = StoryModeProgressionData::Current();
    return story && story->IsTour();
}

/// An episode of the story, without its node: "SEO1_EP2|HARD".
static std::string EpisodeAt(const ModeProgression::Place& place)
{
    // The numbers come from `place`, but the form of the name and the tour's index come from the
    // current progression. The place must therefore belong to the story that is current when the
    // report is made.
    const auto story = StoryModeProgressionData::Current();
    if (!story) return {};
    // Act 2, episode 4 of tour 3 on hard becomes "T3_ACT2_EP4|HARD".
    const std::string season = story->IsTour() ? fmt::format("T{}_ACT{}", story->StoryIndex(), place.season)
                                               : fmt::format("SEO{}", place.season);
    return fmt::format("{}_EP{}|{}", season, place.episode, EnumText(static_cast<eDifficulty>(place.difficulty)));
}

// Names the current season and episode, as in "SEO2_EP5", without the difficulty and without a
// special form for tours.
static std::string SeasonPlace()
{
    const auto story = StoryModeProgressionData::Current();
    return story ? fmt::format("SEO{}_EP{}", story->m_currentSeasonIndex, story->m_currentEpisodeIndex) : "";
}

/// Reports the rival whom the player has chosen, and those who could have been chosen.
static void SendRival(const Report& report)
{
    QVAEvent event = report.event;
    // An index into the choices below. If it matches none of them, place 1 stays as it was and the
    // rivals are all treated as not chosen.
    const auto choice = static_cast<size_t>(report.Find("choice")->Number());
    // Those not chosen go to places 8 and 9 in their order. With three rivals and choice 1, rival
    // 1 goes to place 1, rival 0 to 8 and rival 2 to 9. Further ones are dropped, which also keeps
    // the index within the row's 11 places.
    size_t other = 8;
    const auto& choices = report.Get<StoryModeRivalCacheData>("rivals").Choices;
    for (size_t i = 0; i < choices.size(); ++i) {
        const std::string who = EnumText(choices[i].rival.ID) + "|" + EnumText(choices[i].rival.Rarity);
        if (i == choice)
            event.fields[1] = who;
        else if (other < 10)
            event.fields[other++] = who;
    }
    event.Send();
}

void StoryReports()
{
    // Begins the names of events that both modes share: "=@pve+'_Node_Req'" gives "SPVE_Node_Req"
    // in a tour and "PVE_Node_Req" otherwise.
    AddValue("pve", [] { return std::string(IsTour() ? "SPVE" : "PVE"); });
    AddWriter<ModeProgression::Place>("episode", EpisodeAt);
    AddValue("seasonPlace", SeasonPlace);
    // Empty in a tour, so place 1 of OnPVE_Part_End says "Reward" only for the story.
    AddValue("endOfStory", [] { return std::string(IsTour() ? "" : "Reward"); });
    // The end of a fight has two rows with fixed names and not one with @pve, because the tour's
    // report is longer: it has 19 places, to reach `result:winBy` at 18, and adds @usesBot at 7.
    AddRows({
        {"OnPveNodeSelection", "=@pve+'_Node_Selection'", 11,
         "0 @storyPlace, 1 node:reward, 2 node:boxOnTour, 3 node:rewardKind, 6 @level, 9 cost|@energyOfMost",
         RewardShapes::ofStoryNode},
        {"OnSPveNodeSelection_EXT_Ability", "SPVE_Node_Selection_Abilities", 11,
         "0 @storyPlace, 1 node:opponents, 2 node:abilities, 10 node:rewardXp", Switch::None},
        {"OnPveNodeRequirement", "=@pve+'_Node_Req'", 11, "0 @storyPlace, 1 isEligible?Yes:No, 2 node:rules"},
        {"OnPveBeginEpisode", "=@pve+'_Begin_Episode'", 5,
         "0 @storyPlace, 1 @xpStatus, 2 @episodeName, 3 choice, 4 @manager", RewardShapes::withTeam},
        {"OnPVE_Exit_Episode", "=@pve+'_Exit_Episode'", 2, "0 @storyPlace, 1 leaves?Yes:Cancel"},
        {"OnPveFightStart", "=@pve+'_Fight_Start'", 11,
         "0 @storyPlace, 1 @fighters, 2 @opponents, 4 @behaviours, 5 @difficulties, 6 @xpStatus, 7 @synergyInStory, "
         "8 @boosts, 9 @energyOfMost, 10 @manager"},
        {"OnPveFightEnd", "PVE_Fight_End", 11,
         "0 @storyPlace, 1 @fighters, 2 @opponents, 3 rewards, 4 result, 5 minutes, 6 xp:earned, 7 @hasSynergy, "
         "8 belts, 9 shards, 10 @managerAfter",
         RewardShapes::ofFight},
        {"OnSPVE_FightEnd_EXT", "SPVE_Fight_End", 19,
         "0 @storyPlace, 1 @fighters, 2 @opponents, 3 rewards, 4 result, 5 minutes, 6 xp:earned, "
         "7 @hasSynergy|@usesBot, 8 belts, 9 shards, 10 @managerWithSet, 18 result:winBy",
         RewardShapes::ofTourFight},
        {"OnPveFightReward", "=@pve+'_Fight_'", 1, "0 @storyPlace", RewardShapes::inThree},
        {"OnSPVE_FightEndBranch", "=@pve+'_Fight_End_Branch'", 11, "0 @storyPlace, 1 path:path"},
        {"OnSPVE_BranchPathComplete", "=@pve+'_Path_Complete'", 11, "0 @storyPlace, 1 path:path"},
        {"OnPVE_Part_Reward", "=@pve+'_'+part+'_'", 1, "0 place:episode", RewardShapes::inThree},
        {"OnPVE_Part_End", "=@pve+'_'+part+'_End'", 11, "0 place:episode, 1 @endOfStory, 6 rewards:xpStatus",
         RewardShapes::forEachMoney},
        {"OnPVE_Select_Rival", "PVE_Select_Rival", 11, "0 @seasonPlace, 6 @level", Shape{"rivals, choice", SendRival}},
    });
}
