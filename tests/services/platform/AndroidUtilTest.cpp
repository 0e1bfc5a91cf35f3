/*
 * Plays native dialogs, toasts and a restart of the game as a user would meet them. Dialogs and
 * toasts are looked up in the UI tree by type, so a null pointer from OnScreen means that none is
 * left. Frames have to run between an action and its check. The restart is tested in a process of
 * its own, since it ends the running game.
 */
#include "services/platform/android/AndroidUtil.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/ui/UiRoot.h"
#include "services/platform/NativeDialog.h"
#include "services/platform/NativeToast.h"
#include "services/platform/PlatformTypes.h"
#include "support/UiPlayer.h"

#include <cstdlib>
#include <gmock/gmock.h>

using enum DialogButton;
using testing::ElementsAre;

template <class T> static T* OnScreen() { return UiRoot::Get().Object().GetInChildren<T>(); }

static void PressBack()
{
    // The keyboard is static, so it is added to the input just once, however often the key is
    // pressed.
    static auto& keyboard = Input::Add<Keyboard>();
    keyboard.Press(Key::Escape);
    // Frames run both after the press and after the release, so that the UI sees each of them.
    UiPlayer::RunFrames();
    keyboard.Release(Key::Escape);
    UiPlayer::RunFrames();
}

TEST(AndroidUtil, ADialogIsAnsweredByItsButtonsOrTheBackKey)
{
    RegisterPlatformTypes();
    std::vector<DialogButton> answers;
    auto ask = [&](const char* negative, const char* neutral, bool isCancellable) {
        AndroidUtil::ShowNativeDialog(
            "Kim &amp; [Lee]", "<b>Leave</b> the ring?", "Yes", negative, neutral,
            [&](DialogButton button) { answers.push_back(button); }, isCancellable);
        UiPlayer::RunSeconds(0.3f);
    };
    ask("No", "", true);
    // Entities are decoded and HTML tags become the UI's own tags, while a bracket in the text is
    // doubled so that it isn't read as a tag.
    EXPECT_EQ(UiPlayer::TextOf(*OnScreen<NativeDialog>(), "labelTitle"), "Kim & [[Lee]");
    EXPECT_EQ(UiPlayer::TextOf(*OnScreen<NativeDialog>(), "labelMessage"), "[b]Leave[/b] the ring?");
    EXPECT_FALSE(UiPlayer::IsShown(*OnScreen<NativeDialog>(), "buttonNeutral"));
    UiPlayer::Click(*OnScreen<NativeDialog>(), "buttonNegative");
    EXPECT_FALSE(OnScreen<NativeDialog>());

    ask("No", "Later", false);
    ask("", "", true); // opens a second dialog above the first one
    // The first press closes the upper dialog, which can be cancelled. The second reaches the
    // lower one, which reports the back key but stays open until a button is clicked; hence
    // BACK_BUTTON twice in the answers.
    PressBack();
    EXPECT_TRUE(OnScreen<NativeDialog>());
    PressBack();
    EXPECT_TRUE(OnScreen<NativeDialog>()) << "this one wants an answer";
    UiPlayer::Click(*OnScreen<NativeDialog>(), "buttonNeutral");
    EXPECT_FALSE(OnScreen<NativeDialog>());
    EXPECT_THAT(answers, ElementsAre(NEGATIVE, BACK_BUTTON, BACK_BUTTON, NEUTRAL));

    // Without any button text the positive button is still there, so the dialog can be closed, and
    // an empty callback is accepted.
    AndroidUtil::ShowNativeDialog("No button was asked for", "", "", "", {});
    UiPlayer::RunSeconds(0.3f);
    UiPlayer::Click(*OnScreen<NativeDialog>(), "buttonPositive");
    EXPECT_FALSE(OnScreen<NativeDialog>());
}

TEST(AndroidUtil, AToastGoesByItself)
{
    RegisterPlatformTypes();
    AndroidUtil::ShowToast("old", AndroidUtil::ToastDuration::LENGTH_LONG);
    AndroidUtil::ShowToast("[new]", AndroidUtil::ToastDuration::LENGTH_SHORT);
    UiPlayer::RunFrames();
    ASSERT_TRUE(OnScreen<NativeToast>());
    // The second toast has taken the place of the first, although that one was to last longer.
    EXPECT_EQ(UiPlayer::TextOf(*OnScreen<NativeToast>(), "labelMessage"), "[[new]");
    UiPlayer::RunSeconds(2.5f);
    EXPECT_FALSE(OnScreen<NativeToast>());
}

TEST(AndroidUtilDeathTest, ARestartSavesAndBeginsAnew)
{
    // In this style the child process runs the test program anew instead of going on from a fork.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    auto life = [] {
        // The environment outlives the restart and tells the two lives apart. The first sets the
        // variable and restarts; the second finds it and exits with 42. Without a restart the code
        // would return and the test would fail.
        if (std::getenv("KRAVIX_TEST_BEGAN_ANEW")) std::_Exit(42);
        setenv("KRAVIX_TEST_BEGAN_ANEW", "1", 1);
        AndroidUtil::RestartGame();
        Engine::Run();
        Engine::End();
    };
    EXPECT_EXIT(life(), testing::ExitedWithCode(42), "");
}
