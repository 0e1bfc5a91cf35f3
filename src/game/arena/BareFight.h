// A fight of the game's own wrestlers, moves and cards without a window, menus or an arena. Its owner runs its frames,
// as fast as he likes. One at a time.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "engine/base/Ref.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class CharacterDetails;
class ControlsScript;
class GameManager;
class KRN;
class LevelManager;
class SceneObject;
class TagTeam;
enum class eFightType : int;

class BareFight
{
public:
    using Team = std::vector<std::string>;

    /// Sets the fight up, which begins a run where one is armed. Wrestlers by their names; those behind the first one
    /// of a team wait for a tag.
    BareFight(const Team& players, const Team& opponents);
    BareFight(const std::string& player, const std::string& opponent, const std::string& partner = {})
        : BareFight(partner.empty() ? Team{player} : Team{player, partner}, Team{opponent})
    {}
    ~BareFight();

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
    /// Steps without a frame around them. Gives the hash after each.
    std::vector<uint64_t> RunSteps(int count);
    /// Of the fight's state, as a run logs it.
    uint64_t Hash() const;

    KRN& Hub() const;
    ControlsScript& Fighter(int player) const;

    /// Those who lead any fight.
    static LevelManager& AddManagers(SceneObject* parent = nullptr);
    /// As the roster has him, at the bottom of his ladder.
    static Ptr<CharacterDetails> Wrestler(Heap& heap, const std::string& name);
    /// Of the fight that such a team has.
    static eFightType KindOf(const TagTeam& team);

    static constexpr float framesPerSecond = 60.0f;

private:
    Heap m_heap;
    std::unique_ptr<GameManager> m_game;
    GameManager* m_gameBefore;
    Ref<SceneObject> m_scene;
    Ref<SceneObject> m_camera; // the fight moves it out of whatever it stands in
    Ref<KRN> m_hub;
    Connection m_audience; // without one, no match begins
    bool m_isReady = false;
};
