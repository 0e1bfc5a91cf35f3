// A match comes to its end whatever keys are pressed.
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/QuestMatch.h"
#include "fight/moves/MoveInfo.h"
#include "game/StartedGame.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <map>

namespace {

/// Presses any keys of a fight, some for long and some two at a time, and rests now and then.
class AnyHands
{
public:
    // Call it once for each frame. Keys are released by comparing for the exact frame, so a
    // skipped number would leave a key held.
    void Frame()
    {
        ++m_frame;
        // Releases come before the new press, so a key that is due now can be pressed again in the
        // same frame.
        std::erase_if(m_heldUntil, [this](const auto& held) {
            if (held.second == m_frame) m_keyboard.Release(held.first);
            return held.second == m_frame;
        });
        // The last 60 of every 300 frames bring no new press, though held keys are still released
        // when they are due.
        const bool isResting = m_frame % 300 >= 240;
        if (isResting || Random::Range(0, 100) >= 12) return;
        const Key key = keys[static_cast<size_t>(Random::Range(0, static_cast<int>(std::size(keys))))];
        // The key is held for at least one frame, so its release lies ahead of the check above.
        // Space may be held much longer than the others.
        const int until = m_frame + Random::Range(1, key == Key::Space ? 60 : 12);
        // A key that is already held keeps its earlier release frame and isn't pressed a second
        // time.
        if (m_heldUntil.try_emplace(key, until).second) m_keyboard.Press(key);
    }

private:
    // A key listed more often is pressed more often: J has three of the 23 places.
    static constexpr Key keys[] = {Key::J, Key::J, Key::J, Key::K,     Key::K,     Key::W,       Key::W,     Key::S,
                                   Key::A, Key::D, Key::L, Key::U,     Key::I,     Key::O,       Key::Q,     Key::E,
                                   Key::M, Key::R, Key::T, Key::Space, Key::Space, Key::UpArrow, Key::Escape};

    Keyboard& m_keyboard = Input::Add<Keyboard>();
    std::map<Key, int> m_heldUntil; // the frame in which each key is released
    int m_frame = 0;
};

// Draws two teams in which no wrestler appears twice. That takes 2 * size of the eight names, so
// size may be 4 at most.
std::array<QuestMatch::Squad, 2> AnyTeams(size_t size)
{
    std::vector<const char*> names{"Titan", "Juniper", "Oak", "Comet", "Granite", "Baker", "Falcon", "Polar"};
    std::array<QuestMatch::Squad, 2> teams;
    for (size_t i = 0; i < 2 * size; ++i) {
        // Each place is filled from the names not yet drawn: the first from all eight, the second
        // from the seven after it. The 8 has to follow the length of the list.
        std::swap(names[i], names[static_cast<size_t>(Random::Range(static_cast<int>(i), 8))]);
        const auto* wrestler = Warehouse::Current().m_CharMasterCollection.GetCharacterDetailsNameString(names[i]);
        // Even places go to the first team and odd ones to the second.
        teams[i % 2].push_back(wrestler->ForQuickMatch());
    }
    return teams;
}

/// Fails if the attacker has caught the victim for a throw or hold, but the victim plays no move.
void ExpectSomebodyInIt(const ControlsScript* attacker, const ControlsScript* victim)
{
    if (attacker && attacker->currentMove && attacker->currentMove->name.ends_with("Success Action"))
        EXPECT_TRUE(victim->currentMove) << attacker->currentMove->name;
}

}

using AnyMatch = GameTest;

TEST_F(AnyMatch, ComesToItsEndWhateverIsPressed)
{
    StartGame();
    // At 60 frames a second the limit is 14,400 frames, or four minutes of fighting.
    constexpr int matches = 12, longestFrames = 60 * 240;
    for (int match = 0; match < matches; ++match) {
        SCOPED_TRACE(match);
        // The match number is the seed, so a failing match can be played again with the same
        // draws.
        Random::Start(static_cast<uint64_t>(match));
        // The team size goes round from 1 to 3.
        const auto [players, opponents] = AnyTeams(static_cast<size_t>(match % 3 + 1));
        QuestMatch::Begin(players, opponents);
        {
            AnyHands hands;
            // Paused frames don't count towards the limit, since the fight can't move on in them.
            for (int frame = 0; frame < longestFrames && UIManager::GetStateGame() != UIManager::GameState::RESULTS;
                 frame += !KRN::isPaused()) {
                hands.Frame();
                UiPlayer::RunFrames();
                ExpectSomebodyInIt(KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get());
                ExpectSomebodyInIt(KRN::p2ControlsScript.Get(), KRN::p1ControlsScript.Get());
            }
        }
        ASSERT_EQ(UIManager::GetStateGame(), UIManager::GameState::RESULTS);
        // The hands are gone by now, so nobody refers to the keyboard that is removed here.
        Input::RemoveAll();
        UiPlayer::RunSeconds(1.0f);
        GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
        ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    }
}
