#include "player/save/TutorialProgressionData.h"

#include "determinism/run/DeterminismMode.h"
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
    return step == eTutorial::NONE || DeterminismMode::InLinkedMatch() ||
           std::ranges::count(_tutorialsComplete, step) > 0;
}

void TutorialProgressionData::SetTutorialComplete(eTutorial step)
{
    if (std::ranges::count(_tutorialsComplete, step) == 0) _tutorialsComplete.push_back(step);
}

void TutorialProgressionData::SetTutorialCompleteAll()
{
    for (int step = 0; step < static_cast<int>(eTutorial::MAX); ++step)
        SetTutorialComplete(static_cast<eTutorial>(step));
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

bool TutorialProgressionData::Load(const Json& list)
{
    bool isSound = list.IsList() || list.IsNull();
    for (const Json& step : list.AllItems()) {
        std::optional<int> number = step.IsInt() ? step.Int() : Text::ToInt(step.Text());
        isSound &= number.has_value();
        if (number) SetTutorialComplete(static_cast<eTutorial>(*number));
    }
    return isSound;
}
