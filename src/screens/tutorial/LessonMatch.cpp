/*
 * Wraps the story's progression so that a fight can serve as a lesson. Begin moves the story to
 * the lesson's node and sets up a match with a LessonMatch as its progression, while
 * TurnIntoLesson puts one into a match that is already set up. A win completes the tutorial step
 * and is passed on to the story; a loss stays here and makes HasNextMatch true, so that
 * BeginNextMatch starts the same step again.
 */
#include "screens/tutorial/LessonMatch.h"

#include "core/balancing/GameVariables.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/MatchSetUp.h"
#include "fight/flow/TutorialManager.h"
#include "modes/story/StoryModeManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/tutorial/TutorialChain.h"
#include "services/analytics/Reports.h"

#include <climits>

namespace {

// The comparison gives node 0 or 1: GAMEPLAY_2 is episode 1, node 0, and GAMEPLAY_3 is episode 1,
// node 1.
ModeProgression::Place PlaceOf(eTutorial step)
{
    return {.season = 0, .episode = step == eTutorial::GAMEPLAY_1 ? 0 : 1, .node = step == eTutorial::GAMEPLAY_3};
}

// The number is used in reports only; a step other than the first two counts as 3.
int NumberOf(eTutorial step) { return step == eTutorial::GAMEPLAY_1 ? 1 : step == eTutorial::GAMEPLAY_2 ? 2 : 3; }

/// Returns the player's fighter: in the first fight a wrestler who is lent to the player, later the player's best one
/// who may fight there.
std::shared_ptr<CharacterDetails> FighterFor(eTutorial step, const EpisodeNode& node)
{
    const TUTORIAL_DATA& data = GameVariables::Instance().TutorialData;
    if (step != eTutorial::GAMEPLAY_1)
        for (const auto& owned : PlayerData::Current().GetTopCharacters(INT_MAX))
            if (node.HasFighters({owned->m_character.get()})) return owned->m_character->ForQuickMatch();
    // Later lessons get here too if no owned wrestler may fight at the node.
    const auto helper = Warehouse::Current().m_CharMasterCollection.MakeCharacter(
        static_cast<eCharacterNames>(data.TutorialChar_1), static_cast<eRarity>(data.Tutorial_CharRarity_1));
    helper->InitCharacterDetailsForRankAndLevel(0, 0);
    return helper->ForQuickMatch();
}

}

LessonMatch::LessonMatch(eTutorial step, std::shared_ptr<StoryModeProgressionData> story)
    : m_step(step), m_story(std::move(story))
{}

void LessonMatch::Begin(eTutorial step)
{
    StoryModeManager& stories = StoryModeManager::Current();
    stories.m_storyIndex = StoryModeProgressionData::mainStory;
    const std::shared_ptr<StoryModeProgressionData> story = stories.GetStoryModeData();
    const Place place = PlaceOf(step);
    story->MoveTo(place);
    // Follows MoveTo, so that the status is set on the lesson's map and not on the one where the
    // story stood before.
    story->CurrentMap()->m_status = eStatus::ACTIVE;
    story->SetNodeActive(place.node);
    story->m_currentNodeIndex = place.node;
    const std::shared_ptr<EpisodeNode> node = story->PrepareNode(place.node);
    // done before the match is prepared, since the wrestlers' cards depend on the lesson
    TutorialManager::Set(step, false);
    MatchSetUp{.mode = eGameMode::STORY_MODE,
               .progression = std::make_shared<LessonMatch>(step, story),
               .episode = story->Episode(),
               .node = node,
               .players = {FighterFor(step, *node)}}
        .Begin();
}

void LessonMatch::TurnIntoLesson(eTutorial step)
{
    TutorialManager::Set(step, false);
    if (step != eTutorial::GAMEPLAY_3) Reports::Record("OnPveBeginEpisode", {{"choice", ""}});
    if (step != eTutorial::GAMEPLAY_1) Reports::Record("On_FTUE_Fight_Start", {{"number", NumberOf(step)}});
    // A match that is already a lesson keeps its object, and with it the step it was created with.
    if (!std::dynamic_pointer_cast<LessonMatch>(current))
        current = std::make_shared<LessonMatch>(step, StoryModeManager::Current().GetStoryModeData());
}

ModeProgression::Place LessonMatch::GetPlace() const { return m_story->GetPlace(); }

MatchOutcome LessonMatch::HandleWin()
{
    // Keeps HasNextMatch false, so that a win doesn't lead to a repeat.
    m_isLost = false;
    Reports::Record("On_FTUE_Intro_Fight_Complete", {{"number", NumberOf(m_step)}});
    if (m_step == eTutorial::GAMEPLAY_2) {
        Reports::Record("On_FTUE_XP_Increase", {{"step", "XP_Increase"}, {"what", "Increase_Manager_Level"}});
        Reports::Record("On_FTUE_XP_Increase", {{"step", "Char_Upgrade"}, {"what", "Use_Cash"}});
    }
    TutorialChain::CompleteTutorial(m_step);
    return m_story->HandleWin();
}

// The story isn't told of the defeat, so its HandleLoss doesn't run; the outcome returned is
// empty.
MatchOutcome LessonMatch::HandleLoss()
{
    m_isLost = true;
    return {};
}

void LessonMatch::BeginNextMatch()
{
    // Captures the step by value instead of `this`, since Begin creates a new LessonMatch and this
    // one may be gone by then.
    MatchSetUp::AfterThisMatch([step = m_step] { Begin(step); });
}
