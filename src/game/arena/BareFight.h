// A fight of the game's own wrestlers, moves and cards without a window, menus or an arena. The owner runs its frames,
// as fast as necessary. There can be one at a time.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"
#include "engine/base/Ref.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class CharMasterCollection;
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

    /// Sets up the fight. If a run was prepared (see DeterminismArming), the fight begins it. Wrestlers are given by
    /// name; all but the first one of a team wait for a tag. `roster` has them if they aren't those of the game's own
    /// tables.
    BareFight(const Team& players, const Team& opponents, const CharMasterCollection* roster = nullptr);
    BareFight(const std::string& player, const std::string& opponent, const std::string& partner = {})
        : BareFight(partner.empty() ? Team{player} : Team{player, partner}, Team{opponent})
    {}
    ~BareFight();

    /// Whether the fight could be set up completely.
    bool IsReady() const { return m_isReady; }

    /// Runs whole frames, each with one fixed step.
    void RunFrames(int count = 1);
    /// Runs frames until the condition holds; false if this takes longer than `seconds`.
    template <class Holds> bool RunUntil(Holds holds, float seconds = 20.0f)
    {
        for (int left = static_cast<int>(seconds * framesPerSecond); left > 0 && !holds(); --left) RunFrames();
        return holds();
    }
    /// Runs through the intros, until the fighters may move.
    bool RunToBell();
    /// Lets the computer play both fighters, and end their pins and holds.
    void LetComputersPlay() const;
    /// Runs only fixed steps, without the other work of a frame such as input and drawing. Returns the hash after each.
    std::vector<uint64_t> RunSteps(int count);
    /// The hash of the fight's state, as a run logs it.
    uint64_t Hash() const;

    KRN& Hub() const;
    ControlsScript& Fighter(int player) const;

    /// Adds the managers that every fight needs.
    static LevelManager& AddManagers(SceneObject* parent = nullptr);
    /// The character with this name from the roster, at the lowest rank.
    static Ptr<CharacterDetails> Wrestler(Heap& heap, const std::string& name,
                                          const CharMasterCollection* roster = nullptr);
    /// The kind of fight for a team of this size.
    static eFightType KindOf(const TagTeam& team);

    static constexpr float framesPerSecond = 60.0f;

private:
    Heap m_heap;
    std::unique_ptr<GameManager> m_game;
    GameManager* m_gameBefore;
    Ref<SceneObject> m_scene;
    Ref<SceneObject> m_camera; // the scene's camera; kept here, since the fight detaches it from its parent
    Ref<KRN> m_hub;
    // listens to the match's events without doing anything, since a match only begins if somebody listens
    Connection m_audience;
    bool m_isReady = false;
};
