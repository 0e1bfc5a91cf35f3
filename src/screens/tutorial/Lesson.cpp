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
    PanelTutorial::OnTutorialEnableEvent(false, true);
    PanelTutorialProgress::OnProgressEnableEvent(false, true);
    TutorialManager::TagStepSlot = 0;
    TutorialManager::Set(eTutorial::NONE, false);
}
