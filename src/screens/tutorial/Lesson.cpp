/*
 * Runs a lesson by raising PanelTutorial's static events. Construction sets the step and enables
 * the panel, Explain and the static helpers then switch its text, hand and blocking, and
 * destruction releases the widget before it disables the panel.
 */
#include "screens/tutorial/Lesson.h"

#include "fight/flow/TutorialManager.h"
#include "screens/tutorial/PanelTutorial.h"
#include "screens/tutorial/PanelTutorialProgress.h"

Lesson::Lesson(eTutorial step)
{
    TutorialManager::Set(step, true);
    TutorialManager::TutorialEnd = false;
    PanelTutorial::OnTutorialEnableEvent(true, true);
}

Lesson::~Lesson()
{
    PanelTutorial::OnTutorialWidgetEvent(nullptr, false); // the lesson may end while it points at a button
    PanelTutorial::OnTutorialEnableEvent(false, true);
    PanelTutorialProgress::OnProgressEnableEvent(false, true);
    TutorialManager::AsksForPartner = false;
    TutorialManager::Set(eTutorial::NONE, false);
}

Routine Lesson::Explain(std::string line, const SceneObject* about)
{
    fight.SetPace(0.0f);
    // Shared, since the panel keeps the callback and may still hold it when this routine is gone.
    const auto isRead = std::make_shared<bool>(false);
    PanelTutorial::OnTutorialTextEvent({line}, about, true, [isRead] { *isRead = true; });
    co_await Until([isRead] { return *isRead; });
    LetPlayerLook();
    fight.SetPace(1.0f);
}

void Lesson::Point(SceneObject& widget, const std::string& line)
{
    PanelTutorial::OnTutorialBlockEvent(false);
    PanelTutorial::OnTutorialWidgetEvent(&widget, true);
    PanelTutorial::OnTutorialInputEvent("Default", {}, true);
    // An empty vector hides the text box; a vector with an empty string would show it blank.
    PanelTutorial::OnTutorialTextEvent(line.empty() ? std::vector<std::string>{} : std::vector{line}, &widget, false,
                                       {});
}

void Lesson::LetPlayerLook()
{
    PanelTutorial::OnTutorialWidgetEvent(nullptr, false);
    PanelTutorial::OnTutorialInputEvent("", {}, true);
    PanelTutorial::OnTutorialHideEvent(true, false);
}

void Lesson::LetPlayerOnlyLook()
{
    LetPlayerLook();
    // Has to follow LetPlayerLook, whose hide event switches the blocking object off.
    PanelTutorial::OnTutorialBlockEvent(true);
}
