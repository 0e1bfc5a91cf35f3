// The one way into the ring, for every mode: who fights whom, where, and what it counts for.
//
//     MatchSetUp{.mode = eGameMode::STORY_MODE, .progression = story, .episode = episode, .node = node,
//                .players = MatchSetUp::ForFight(chosen)}.Begin();
#pragma once

#include "game/kinds/eGameMode.h"

#include <functional>
#include <memory>
#include <vector>

class CharacterDetails;
class EpisodeData;
class EpisodeNode;
class ModeProgression;

struct MatchSetUp
{
    using Fighters = std::vector<std::shared_ptr<CharacterDetails>>;

    eGameMode mode = eGameMode::NONE;
    std::shared_ptr<ModeProgression> progression; // null: it counts for nothing
    std::shared_ptr<EpisodeData> episode;
    std::shared_ptr<EpisodeNode> node; // whose fight is ready, with its opponents
    int fightIndex = 0;
    Fighters players; // copies, as ForFight and ForQuickMatch make them; the first one begins
    /// Two devices make the same of it: nothing counts that this one's player has beside his fighter.
    bool isBetweenDevices = false;
    int localPlayer = 1; // who sits at this one

    /// Their numbers become those that they fight with, and the game goes into the ring.
    void Begin() const;

    /// From one match to the next: its teams are needed until its scene has gone.
    static void AfterThisMatch(std::function<void()> begin);

    /// Of the player's wrestlers, in that order. Empty places are left out.
    static Fighters ForFight(const std::vector<CharacterDetails*>& chosen);
    /// Whoever meets the player's own fighter as his double wears something else, if there is anything.
    static void TellApart(const CharacterDetails& own, CharacterDetails& opponent);

private:
    void Measure(const Fighters& opponents) const;
};
