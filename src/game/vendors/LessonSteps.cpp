#include "game/vendors/LessonSteps.h"

#include "game/vendors/ZPLDevToDevManager.h"
#include "player/save/TutorialProgressionData.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/vendors/QVAppsFlyer.h"
#include "services/vendors/QVSingularSDK.h"
#include "services/vendors/VendorSdk.h"

using Reports::Report;
using enum eD2DTutorialSteps;

static void ReportStep(eD2DTutorialSteps step)
{
    const int number = static_cast<int>(step);
    if (ZPLDevToDevManager::IsZOZEnabled())
        VendorSdk::Of(eVendor::ANALYTICS).Call(eVendorCall::TUTORIAL, std::to_string(number), {});
    QVSingularSDK::TutorialCompleteEvent(number);
}

/// A step of the lessons: the game's report about it, and the value in that report which identifies the step.
struct ToldStep
{
    const char* operation;
    const char* words;
    const char* text;
    eD2DTutorialSteps step;
};

constexpr ToldStep lessons[] = {
    {"Skip_Tutorial", "", "", TUTORIAL_END},
    {"Skip_Tutorial", "", "", TUTORIAL_SKIP},
    {"AABGoAhead", "", "", GO_AHEAD},
    {"OnFTUE_Intro_Fight1", "", "", FTUE_MATCH_1_START},
    {"OnFTUE_Exercise", "step", "Tap_Right1", TAP_1},
    {"OnFTUE_Exercise", "step", "Tap_Right2", TAP_2},
    {"OnFTUE_Exercise", "step", "Tap_Right3", TAP_3},
    {"OnFTUE_Exercise", "step", "Swipe_Right1", SWIPE_1},
    {"OnFTUE_Exercise", "step", "Swipe_Right2", SWIPE_2},
    {"OnFTUE_Exercise", "step", "Swipe_Right3", SWIPE_3},
    {"OnFTUE_Exercise", "step", "Tap_Hold_Left1", BLOCK_1},
    {"OnFTUE_Exercise", "step", "Tap_Hold_Left2", BLOCK_2},
    {"OnFTUE_Exercise", "step", "Tap_Hold_Left3", BLOCK_3},
    {"OnFTUE_Exercise", "step", "Charge_Attack", CHARGE_ATTACK},
    {"OnFTUE_Exercise", "step", "Enables_SP_Attack", ENABLES_SP},
    {"OnFTUE_Exercise", "step", "Use_SP", SIGNATURE},
    {"On_FTUE_Intro_Fight_Complete", "number", "1", FTUE_MATCH_1_REWARD},
    {"On_FTUE_LootCase", "number", "1", LOOTCASE1_DRAG},
    {"On_FTUE_Lootcase_Open", "case", "FTUE1", LOOTCASE1_SUPERSTAR},
    {"On_FTUE_LootCase", "number", "2", LOOTCASE2_DRAG},
    {"On_FTUE_Lootcase_Open", "case", "FTUE2", LOOTCASE2_SUPERSTAR},
    {"On_FTUE_Node_Select", "number", "2", SELECT_NODE1},
    {"On_FTUE_Fight_Start", "number", "2", FTUE_MATCH_2_START},
    // the second fight ends with a pin, so its end completes the step PIN_SUCCESS
    {"On_FTUE_Intro_Fight_Complete", "number", "2", PIN_SUCCESS},
    {"On_FTUE_Intro_Fight_Complete", "number", "2", FTUE_MATCH_2_REWARD},
    {"On_FTUE_Node_Select", "number", "3", SELECT_NODE2},
    {"On_FTUE_Fight_Start", "number", "3", FTUE_MATCH_3_START},
    {"On_FTUE_Reversal", "what", "Reverse_Signature", REVERSAL},
    {"On_FTUE_Intro_Fight_Complete", "number", "3", FTUE_MATCH_3_REWARD},
    {"On_FTUE_Upgrade_LevelUp", "", "", SUPERSTAR_UPGRADED},
    {"On_FTUE_Upgrade_LevelUp", "", "", TUTORIAL_END},
};

void LessonSteps::Start()
{
    static bool hasStarted = false;
    if (std::exchange(hasStarted, true)) return;
    for (const ToldStep& lesson : lessons)
        Reports::Listen(lesson.operation, [lesson](const Report& report) {
            if (report.Text(lesson.words) == lesson.text) ReportStep(lesson.step);
        });
    Reports::Listen("OnFTUE_Intro_Fight1", [](const Report&) { QVAppsFlyer::TutorialCompleteEvent("TUTORIAL_START"); });
    for (const char* end : {"On_FTUE_Upgrade_LevelUp", "Skip_Tutorial"})
        Reports::Listen(end, [](const Report&) { QVAppsFlyer::TutorialCompleteEvent("TUTORIAL_END"); });
}

void LessonSteps::ReportProgress()
{
    const bool isNew = !TutorialProgressionData::IsComplete(eTutorial::GAMEPLAY_1);
    if (isNew || TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1))
        ReportStep(isNew ? TUTORIAL_START : TUTORIAL_END);
}
