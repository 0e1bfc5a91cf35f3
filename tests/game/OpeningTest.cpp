// Measures how long the main thread works on the longest frame while a screen opens, the first time and later; then the
// time per frame while nothing happens, and while everything scrolls. Run it with a copy of a player's data, with large
// memory pages as in ./play, and with chrt, which keeps other programs off the processors:
//     GLIBC_TUNABLES=glibc.malloc.hugetlb=1 KRAVIX_TEST_DATA=/tmp/copy PICTURES=/tmp SIZE=1920x1080 chrt -r 1
//     build/game_tests --gtest_also_run_disabled_tests --gtest_filter=Opening.*Screens
// Without PICTURES nothing is drawn, so that only the game's own work before drawing is measured.
#include "engine/render/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/StartedGame.h"
#include "game/matches/StoryRoad.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "screens/events/PanelMenuEventTypeSelection.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/framework/popups/Popups.h"

#include <ctime>

namespace {

/// Measures frames. Each lasts from one reading of the devices to the next, so that the effects of a press count for
/// the frame after it.
class LongestFrame
{
public:
    /// Returns the longest frame since the last call, in milliseconds.
    double Take()
    {
        Note();
        return std::exchange(m_longest, 0.0);
    }

private:
    void Note()
    {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        const double now = static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
        m_longest = std::max(m_longest, now - std::exchange(m_last, now));
    }

    double m_last = 0.0, m_longest = 0.0;
    Connection m_frames = Loop::ReadInput().Connect([this] { Note(); });
};

class Opening : public GameTest
{
protected:
    void Time(const std::string& what, const std::function<void()>& open)
    {
        Renderer::SetSeen(true);
        UiPlayer::RunFrames(3);
        m_frame.Take();
        open();
        for (int i = 0; i < 12; ++i) {
            UiPlayer::RunFrames();
            Window::Present();
            // leaves the graphics driver the time that it has with a real display
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        Times& times = m_times[what];
        times.openings.push_back(m_frame.Take());
        Renderer::SetSeen(false);
        UiPlayer::RunSeconds(0.5f); // waits until everything has slid in
        if (times.openings.size() > 1) return;
        Renderer::SetSeen(true);
        times.rest = FrameTime([] {});
        times.scrolling = ScrollingTime();
        Renderer::SetSeen(false);
    }
    /// Average time of consecutive frames, in milliseconds.
    template <class Act> static double FrameTime(Act act)
    {
        constexpr int count = 20;
        const auto begun = std::chrono::steady_clock::now();
        for (int i = 0; i < count; ++i) {
            act();
            UiPlayer::RunFrames();
            Window::Present();
        }
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begun).count() / count;
    }
    static double ScrollingTime()
    {
        std::vector<Ref<ScrollView>> views;
        for (ScrollView* view : ScrollView::All())
            if (view->CanScroll()) views.emplace_back(view);
        const auto press = [&](bool isPressed) {
            for (const auto& view : views)
                if (view) view->Press(isPressed);
        };
        press(true);
        const double time = FrameTime([&] {
            for (const auto& view : views)
                if (view) view->Drag({-40.0f, 40.0f}); // scrolls by 40 pixels in both directions
        });
        press(false);
        return time;
    }
    static void CloseAll()
    {
        for (int i = 0; i < 9 && PopupManager::GetInstance()->GetPopupActive(); ++i) {
            PopupManager::GetInstance()->DeactivatePopup();
            UiPlayer::RunFrames(2);
        }
    }
    void Print() const
    {
        for (const auto& [what, times] : m_times) {
            std::printf("%-50s", what.c_str());
            for (double time : times.openings) std::printf("%7.1f", time);
            std::printf("  rest%7.2f  scrolling%7.2f\n", times.rest, times.scrolling);
        }
    }

    struct Times
    {
        std::vector<double> openings;
        double rest = 0.0, scrolling = 0.0;
    };
    std::map<std::string, Times> m_times;
    LongestFrame m_frame;
};

}

TEST_F(Opening, DISABLED_Screens)
{
    using enum UIManager::MenuState;
    StartGame();
    const auto goHome = [] {
        CloseAll();
        UIManager::OnMenuUITransitionEvent(HOME);
        UiPlayer::RunSeconds(0.6f);
    };
    for (int visit = 0; visit < 3; ++visit) {
        for (const MenuScreens::Row& row : MenuScreens::All()) {
            if (row.state <= HOME) continue;
            Time(row.layout, [&] { UIManager::OnMenuUITransitionEvent(row.state); });
            const auto* strip = Scenes::FindComponent<PanelMenuSubNavigation>();
            for (int i = 1; strip && i < strip->gridNav->Object().ChildCount(); ++i) {
                CloseAll();
                if (strip->gridNav->Object().Child(i).IsActive())
                    Time(row.layout + ", tab " + std::to_string(i),
                         [i] { PanelMenuSubNavigation::OnAttemptSubNavigationEvent(i); });
            }
            CloseAll();
            Time("PanelMenuHome", [] { UIManager::OnMenuUITransitionEvent(HOME); });
            goHome();
        }
        Time("A wrestler",
             [] { PanelMenuSquadInfo::ShowSquad(PlayerData::Current().GetTopCharacters(1)[0]->m_character->Info()); });
        goHome();
        StoryRoad::ToStory();
        // a new player must choose a team before the story's map can be seen
        if (StoryRoad::Story().State() != eMapStep::SELECT_NODE) {
            PanelMenuSquadSelectTeam& builder = StoryRoad::ToTeamBuilder();
            Time("The story's map", [&] { UiPlayer::Click(builder, "buttonSelectTeam"); });
        }
        goHome();
        for (eGameMode mode : {eGameMode::PVE_EVENT, eGameMode::ROAD_TO_GLORY, eGameMode::CAMPAIGN_EVENT}) {
            Time("Events, " + EnumText(mode), [mode] { PanelMenuEventTypeSelection::ShowEvents(mode); });
            goHome();
        }
    }
    Print();
}

TEST_F(Opening, DISABLED_Popups)
{
    StartGame();
    for (int visit = 0; visit < 2; ++visit)
        for (const Popups::Example& popup : Popups::All()) {
            Time(popup.name, popup.show);
            CloseAll();
        }
    Print();
}
