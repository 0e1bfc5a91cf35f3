// A fight of the game's own wrestlers, moves and cards, without a window, menus or an arena. Both sides play by what
// the test presses.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "engine/base/Ref.h"
#include "fight/input/eButton.h"

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <vector>

class Card;
class ControlsScript;
class GameManager;
class HealthManager;
class KRN;
class SceneObject;

class RealFight
{
public:
    /// Sets the fight up, which begins a run where one is armed. Wrestlers by the names of their files; player 1 may
    /// have a partner, who waits for a tag.
    explicit RealFight(const std::string& player = "Titan", const std::string& opponent = "Falcon",
                       const std::string& partner = {});
    ~RealFight();

    /// Whether all could be made.
    bool IsReady() const { return m_isReady; }

    /// Drawn frames, each of one fixed step.
    void RunFrames(int count = 1);
    /// Until that holds; false when it doesn't come to that.
    template <class Holds> bool RunUntil(Holds holds, float seconds = 20.0f)
    {
        for (int left = static_cast<int>(seconds * framesPerSecond); left > 0 && !holds(); --left) RunFrames();
        return holds();
    }
    /// Through the intros, until the fighters may move.
    bool RunToBell();
    /// Player 1 dashes until he can strike.
    void ComeTogether();

    /// For his specials, which must be paid for.
    void GiveEnergy(int player);
    /// The next step begins with it.
    void Press(int player, eButton button);
    /// Until it is let go.
    void Hold(int player, const std::string& input) { m_held[player - 1].insert(input); }
    void LetGo(int player) { m_held[player - 1].clear(); }

    KRN& Hub() const;
    ControlsScript& Fighter(int player) const;
    float Health(int player) const;

    /// Steps without a frame around them. Gives the hash after each.
    std::vector<uint64_t> RunSteps(int count);
    /// Of the fight's state, as a run logs it.
    uint64_t Hash() const;

    static constexpr float framesPerSecond = 60.0f;

private:
    Heap m_heap;
    std::unique_ptr<GameManager> m_game;
    Ref<SceneObject> m_scene;
    Ref<KRN> m_hub;
    std::set<std::string> m_held[2];
    Connection m_audience; // without one, no match begins
    bool m_isReady = false;
};
