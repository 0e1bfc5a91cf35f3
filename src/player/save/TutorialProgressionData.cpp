/*
 * Keeps the finished tutorial steps as a list without duplicates and converts it to and from the
 * numbers in a save. Steps enter the list through SetTutorialComplete, so neither Load nor
 * SetTutorialCompleteAll can add one twice. IsComplete asks the list that the game manager holds.
 */
#include "player/save/TutorialProgressionData.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Contains.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"

#include <algorithm>

bool TutorialProgressionData::IsComplete(eTutorial step)
{
    const auto* tutorials = GameManager::Manager<TutorialProgressionData>();
    return !tutorials || tutorials->GetTutorialComplete(step);
}

bool TutorialProgressionData::GetTutorialComplete(eTutorial step) const
{
    return step == eTutorial::NONE || DeterminismMode::InLinkedMatch() || Contains(_tutorialsComplete, step);
}

void TutorialProgressionData::SetTutorialComplete(eTutorial step)
{
    if (std::ranges::count(_tutorialsComplete, step) == 0) _tutorialsComplete.push_back(step);
}

static constexpr eTutorial ofAlliances[] = {eTutorial::ALLIANCE_1, eTutorial::ALLIANCE_2};

void TutorialProgressionData::SetTutorialCompleteAll()
{
    // Marks the values 0 to 11 and skips 12 and 13, the alliance steps. The loop ends before
    // STORY_3 (14), because Load takes that mark for a fault; TAG_TEAM (15) is therefore added
    // separately.
    for (int step = 0; step < static_cast<int>(eTutorial::STORY_3); ++step)
        if (!Contains(ofAlliances, static_cast<eTutorial>(step))) SetTutorialComplete(static_cast<eTutorial>(step));
    SetTutorialComplete(eTutorial::TAG_TEAM);
}

eTutorial TutorialProgressionData::GetTutorial(std::string_view name)
{
    return EnumFrom<eTutorial>(name).value_or(eTutorial::NONE);
}

Json TutorialProgressionData::Pack() const
{
    Json list = Json::List();
    for (eTutorial step : _tutorialsComplete) list.Add(static_cast<int>(step));
    return list;
}

// Adds to the marks already present instead of replacing them. An invalid entry is skipped and the
// others still count.
bool TutorialProgressionData::Load(const Json& list)
{
    bool isSound = list.IsList();
    for (const Json& step : list.AllItems()) {
        std::optional<int> number = step.IsInt() ? step.Int() : Text::ToInt(step.Text());
        isSound &= number.has_value();
        if (number) SetTutorialComplete(static_cast<eTutorial>(*number));
    }
    m_isKnown = isSound;
    // No lesson marks STORY_3. If it is marked, a fault has marked it together with the lessons about alliances, which
    // the player hasn't had yet: so all these marks are removed.
    if (Contains(_tutorialsComplete, eTutorial::STORY_3)) {
        ResetTutorial(eTutorial::STORY_3);
        for (const eTutorial step : ofAlliances) ResetTutorial(step);
    }
    // A save without this list is no error, though IsKnown then returns false.
    return isSound || list.IsNull();
}
