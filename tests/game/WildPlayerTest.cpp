// Presses random controls in menus and matches: nothing may go wrong. For a longer hunt:
//     SEED=7 DEEDS=20000 build/game_tests --gtest_filter=WildPlayer.*
#include "engine/base/program/Log.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/pointer/TouchArea.h"
#include "fight/flow/MatchChoice.h"
#include "fight/kinds/eMatchType.h"
#include "game/StartedGame.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "screens/squad/PanelMenuSquadInfo.h"
#include "support/Asked.h"
#include "support/Dice.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <mutex>
#include <random>

namespace {

// Play does random deeds with a mouse and a keyboard until the game logs an error. The listener
// stores each error with the deed during which it came, so the first failure names its cause.
class WildPlayer : public GameTest
{
protected:
    WildPlayer()
        : m_listener(Log::AddListener([this](LogKind kind, std::string_view message, std::string_view stack) {
              const std::lock_guard guard(m_guard);
              if (kind == LogKind::Error || kind == LogKind::Exception)
                  m_errors.push_back(fmt::format("{}: {}\n{}", m_deed, message, stack));
          }))
    {}
    // The listener holds `this` and must go before the members it writes to.
    ~WildPlayer() override { Log::RemoveListener(m_listener); }

    void Play(uint64_t deeds)
    {
        // Drops what was logged before the first deed, so that only errors during the deeds count.
        m_errors.clear();
        for (; deeds > 0 && m_errors.empty(); --deeds) {
            Draw(2) == 0 ? PressSomething() : TouchSomething();
            UiPlayer::RunFrames(1 + Draw(Draw(5) == 0 ? 120 : 12));
        }
        EXPECT_THAT(m_errors, testing::IsEmpty());
    }

private:
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(m_random); }

    void Tell(const std::string& deed)
    {
        // The listener reads `m_deed` under the same lock, possibly while another thread logs.
        const std::lock_guard guard(m_guard);
        m_deed = deed;
    }

    void TouchSomething()
    {
        const std::vector<TouchArea*>& areas = TouchArea::All();
        if (areas.empty()) return;
        // Areas that are covered or outside the window are drawn too; the touch then lands on
        // whatever is at that point, or on nothing.
        const TouchArea& area = *areas[static_cast<size_t>(Draw(areas.size()))];
        Tell("touch " + area.Object().Path());
        m_mouse.MoveTo(UiRoot::WorldToScreen(area.Object().ToWorld(Vec3(area.center, 0.0f))));
        UiPlayer::RunFrames();
        m_mouse.Press();
        // One touch in ten is held for 30 frames, as a long press.
        UiPlayer::RunFrames(Draw(10) == 0 ? 30 : 1);
        m_mouse.Release();
    }

    void PressSomething()
    {
        constexpr Key keys[] = {Key::Escape, Key::Enter, Key::J, Key::K, Key::L, Key::T, Key::U,
                                Key::I,      Key::O,     Key::W, Key::S, Key::Q, Key::E, Key::Space};
        const Key key = keys[Draw(std::size(keys))];
        Tell("press " + EnumText(key));
        m_keyboard.Press(key);
        UiPlayer::RunFrames(1 + Draw(8));
        m_keyboard.Release(key);
    }

    std::mutex m_guard;
    std::vector<std::string> m_errors;
    std::string m_deed;
    // Must stay below `m_guard`, `m_errors` and `m_deed`, which the listener uses from the moment
    // it is added.
    int m_listener;
    std::mt19937_64 m_random{Seed()};
    Mouse& m_mouse = Input::Add<Mouse>();
    Keyboard& m_keyboard = Input::Add<Keyboard>();
};

}

TEST_F(WildPlayer, BreaksNothing)
{
    StartGame();
    Play(Asked("DEEDS", 3000));
}

/// The player opens the squad in all possible ways, and leaves before a page is complete. No wrestler may be missing
/// afterwards.
TEST_F(WildPlayer, FindsNobodyMissingInTheSquad)
{
    StartGame();
    // Lets one of the ways below show a manager whom the player owns.
    PlayerData::Current().m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Baron, 1);
    const std::vector<std::function<void()>> ways{
        [] { UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD); },
        [] { PanelMenuSquadInfo::ShowManagers(); },
        [] { PanelMenuSquadInfo::ShowManager(eTeamManagerName::Baron); },
        [] { PanelMenuSquadInfo::ShowManager(eTeamManagerName::Magpie); },
        [] { PanelMenuSquadInfo::ShowSquad(PlayerData::Current().GetTopCharacters(1).front()->m_character->Info()); },
    };
    for (unsigned visit = 0; visit < static_cast<unsigned>(Asked("VISITS", 20)); ++visit) {
        // 7 and the 5 ways have no common factor, so the order is 0, 2, 4, 1, 3 and then again; 20
        // visits take each way four times. With 7 ways, only the first would ever be taken.
        ways[visit * 7 % ways.size()]();
        // A dozen deeds are few enough to leave while the page is still being filled.
        Play(12);
    }
}

TEST_F(WildPlayer, BreaksNoMatch)
{
    StartGame();
    MatchChoice choice;
    // The seed also chooses the size of the match, from 1 to 3: seed 3 gives 1, seed 7 gives 2.
    choice.SetSize(Asked("SEED", 3) % 3 + 1);
    choice.SetRules(eMatchType::NoDQ);
    choice.Begin();
    Play(Asked("DEEDS", 3000));
}
