// Starts a fight, for every mode: the fighters, the place, and what the result counts for.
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
    std::shared_ptr<ModeProgression> progression; // null: the result doesn't count
    std::shared_ptr<EpisodeData> episode;
    // contains the fight; EpisodeNode::SetFights must have prepared it with its opponents
    std::shared_ptr<EpisodeNode> node;
    int fightIndex = 0;
    Fighters players; // copies, as ForFight and ForQuickMatch make them; the first one begins
    /// Whether the match is between two devices. Both must compute the same fight, so nothing counts that only this
    /// device's player has, except the fighter.
    bool isBetweenDevices = false;
    int localPlayer = 1; // 1 or 2: the side of the person at this device

    /// Calculates the fighters' values, and loads the ring.
    void Begin() const;

    /// Begins another match after this one, once the scene is gone that still needs the teams.
    static void AfterThisMatch(std::function<void()> begin);

    /// Copies the player's wrestlers in that order, without empty places.
    static Fighters ForFight(const std::vector<CharacterDetails*>& chosen);
    /// Changes the opponent's looks, if possible, when it is the same character as the player's fighter.
    static void ChangeOpponentsLooks(const CharacterDetails& own, CharacterDetails& opponent);

private:
    void ApplySynergies(const Fighters& opponents) const;
};
