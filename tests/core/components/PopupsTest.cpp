// Popups and notices, as the player sees them.
#include "core/components/CoreComponents.h"
#include "core/components/Notification.h"
#include "core/components/PopUp.h"
#include "core/components/SamplePopUp.h"
#include "engine/ui/widgets/Label.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// Gathers the texts in the order in which GetAllInChildren finds the labels. The tests compare the
// whole list, so an extra label or a changed order makes them fail.
static std::vector<std::string> ShownTexts(const Component& component)
{
    std::vector<std::string> texts;
    for (const Label* label : component.Object().GetAllInChildren<Label>()) texts.push_back(label->Text());
    return texts;
}

// Finds the button by its component name, not by its caption, and clicks the first match. Without
// a match it only records a failure, and the test goes on with nothing clicked.
static void Press(const PopUp& popUp, const char* button)
{
    for (const Component* component : popUp.Object().GetAllInChildren<Component>())
        if (component->Name() == button) return UiPlayer::Click(component->Object());
    ADD_FAILURE() << "no " << button << " shows";
}

TEST(PopUp, ShowsThoseInTheQueueAfterEachOther)
{
    RegisterCoreComponents();
    std::vector<std::string> answers;
    PopUp::Show(PopUp::Yes_NO, [&](const std::string& command) {
        answers.push_back("first " + command);
        // This one is asked for while the first is being answered, when the second is already
        // waiting, so it has to come last.
        PopUp::Show(PopUp::OK, [&](const std::string& answer) { answers.push_back("third " + answer); });
    });
    PopUp::Show(PopUp::OK, [&](const std::string& command) { answers.push_back("second " + command); });
    PopUp& popUp = *PopUp::sharedInstance();
    EXPECT_EQ(popUp.currentPopUpName, PopUp::Yes_NO);
    UiPlayer::RunFrames(3);
    EXPECT_THAT(ShownTexts(popUp), ElementsAre("Are you sure?", "No", "Yes"));

    Press(popUp, "buttonYes");
    UiPlayer::RunSeconds(popUp.delay);
    EXPECT_THAT(ShownTexts(popUp), ElementsAre("All done.", "OK"));
    // Closing without a command still calls back, but with an empty text, hence "second " in the
    // answers.
    PopUp::Close();
    UiPlayer::RunSeconds(popUp.delay + 0.1f);
    Press(popUp, "buttonOk");
    UiPlayer::RunSeconds(popUp.delay + 0.1f);
    EXPECT_THAT(answers, ElementsAre("first yes", "second ", "third ok"));
    EXPECT_THAT(ShownTexts(popUp), ElementsAre());
}

TEST(Notification, ThoseOfOnePanelWaitForEachOther)
{
    RegisterCoreComponents();
    // On their panel "first" takes the time from 0 to 1.0 and "second" from 1.0 to 1.5, while
    // "beside" runs on another until 2.0. The checks fall at 0.5, 1.2 and 1.7 seconds.
    Notification::Show(Notification::SlideDown, {"first"}, 1.0f);
    Notification::Show(Notification::SlideDown, {"second"}, 0.5f);
    Notification::Show(Notification::SlideLeft, {"beside"}, 2.0f);
    Notification::Show("SlideDown", {"no such panel"}, 1.0f);
    Notification& shared = *Notification::sharedInstance();
    UiPlayer::RunSeconds(0.5f);
    EXPECT_THAT(ShownTexts(shared), ElementsAre("first", "beside"));
    UiPlayer::RunSeconds(0.7f);
    EXPECT_THAT(ShownTexts(shared), ElementsAre("beside", "second"));
    UiPlayer::RunSeconds(0.5f);
    EXPECT_THAT(ShownTexts(shared), ElementsAre("beside"));

    Notification::Show(Notification::SlideDown, {"third"}, 1.0f);
    // Switching off ends "beside" before its 2.0 seconds are over and drops "third" as well.
    shared.Object().SetActive(false);
    shared.Object().SetActive(true);
    UiPlayer::RunFrames(2);
    EXPECT_THAT(ShownTexts(shared), ElementsAre()) << "switched off in between";
    Notification::Show(Notification::SlideDown, {"fourth"}, 1.0f);
    // No frame has run since Show, so a free panel shows its notice at once.
    EXPECT_THAT(ShownTexts(shared), ElementsAre("fourth"));
}

TEST(SamplePopUp, TellsWhatWasAnswered)
{
    RegisterCoreComponents();
    auto& sample = SceneObject::Create("sample").Add<SamplePopUp>();
    sample.ShowPopUp(PopUp::Yes_NO);
    PopUp::CloseWithCommand("no");
    EXPECT_THAT(ShownTexts(*Notification::sharedInstance()), ElementsAre("Received Command = no"));
}
