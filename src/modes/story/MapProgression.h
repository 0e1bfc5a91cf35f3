// The player's place on the maps of a mode, for screens that show a map and for fights on it. The story and all other
// modes whose episodes are crossed node by node derive from it.
//
// It guarantees: a node costs energy once and is ACTIVE from then on; opponents keep the health that a match has left
// them until the difficulty begins anew; the rewards of nodes, difficulties and boxes are paid in the same moment in
// which the progress changes, and a single write of the save holds both. Screens only show them afterwards
// (MapPayments::UnshownOf).
#pragma once

#include "engine/base/Event.h"
#include "fight/flow/ModeProgression.h"
#include "modes/story/EpisodeProgressionData.h"

class EpisodeData;
class EpisodeNode;
class MapPayments;
enum class eGameMode : int;
enum class eSave : int;

class MapProgression : public ModeProgression
{
public:
    /// Raised when the player has finished the current episode.
    [[clang::no_destroy]] static inline constinit Event<const MapProgression&> OnEpisodeCompleted;

    int m_currentEpisodeIndex = 0;
    int m_currentDifficultyIndex = 0;
    int m_currentNodeIndex = 0;

    virtual eGameMode Mode() const = 0;
    /// The section of the save that holds this progress.
    virtual eSave Section() const = 0;
    /// Returns the current episode; null if there is none.
    virtual std::shared_ptr<EpisodeData> Episode() const = 0;
    /// The progress on a map; null if there is no such map.
    virtual const DifficultyProgressionData* GetDifficultyData(const Place& place) const = 0;
    DifficultyProgressionData* GetDifficultyData(const Place& place)
    {
        return const_cast<DifficultyProgressionData*>(std::as_const(*this).GetDifficultyData(place));
    }
    /// The map on which the player stands.
    DifficultyProgressionData* CurrentMap() { return GetDifficultyData(GetPlace()); }
    const DifficultyProgressionData* CurrentMap() const { return GetDifficultyData(GetPlace()); }

    /// Converts a part from 0 to 1 to percent. The result is only 0 if nothing is done, and only 100 if everything is
    /// done.
    static int PercentOf(float part);

    // --- The status of nodes. LOCKED and false for nodes that don't exist.

    virtual eStatus GetNodeStatus(const Place& place) const;
    bool IsInstantRewardNodeClaimed(const Place& place) const;
    bool GetNodePlayable(int node) const;
    bool GetNodeActive(int node) const;
    /// How often the player can get the reward for finishing the map.
    virtual int MostPayments(int) const { return 1; }

    // --- Moving on the map

    /// Returns the node with its opponents' current health and with the map's enhancements for both sides; null if
    /// there is no such node.
    std::shared_ptr<EpisodeNode> PrepareNode(int node);
    /// Returns the energy that it costs to go to the node: nothing if the player has been there already. Entering a map
    /// has a price of its own.
    int GetTraversalCost(int node) const;
    /// Pays that energy and moves the player to the node, which may close other paths. Returns false, without moving,
    /// if the player has too little energy or if no path leads there.
    bool EnterNode(int node) { return EnterNode(node, GetTraversalCost(node)); }
    /// Like EnterNode(node), but for the given price: players who set out with a new team pay even for a node where
    /// they have been before.
    bool EnterNode(int node, int energy);
    bool SetNodeActive(int node);
    /// Closes the nodes that the player can no longer reach after going from the node `from` to `node`: they get the
    /// status `closed`.
    void SetBranchNodeActiveStatus(int from, int node, eStatus closed = eStatus::INVALID);

    /// Called before the player passes a node without a fight, since a server may have to know of it first. If
    /// `mayPass` is false, the player stays.
    virtual Routine CheckMayPass(bool& mayPass);
    /// Gives the player the node's rewards and opens the next nodes. Called once the player has done what the node asks
    /// for: won its fight, or just arrived if there is none. Returns false if that was the end of the episode.
    virtual bool PassNode() = 0;
    /// Begins the map anew, with fresh opponents.
    virtual void ResetProgression() = 0;

    /// Whether the player has lost at the current node since the map last began anew. Only events note that.
    bool HasLostHere() const;

    // --- The opponents' remaining health. Absent: they have their full health.

    std::optional<float> GetOpponentHealth(int node, int fight, int opponent) const;
    /// The opponent's health in the first fight of this node; if `node` is below 0, in the current fight of the current
    /// node.
    std::optional<float> GetOpponentHealth(int opponent, int node) const override;
    void SetOpponentHealthAfterFight(int opponent, float health) override;
    // the points of health that an opponent has at least when another fight starts
    static constexpr int leastHealth = 10;

    /// Returns what the player can buy before a title match. The offer is created once, and stored where KeptTitleOffer
    /// says.
    std::shared_ptr<TitleMatchOfferItem> GetTitleOffer() override;

    /// Saves the enhancement that the player has chosen for the node.
    void HandleStart() override;

    /// The place of the last won fight. The mode's screen clears it after showing which nodes this win has opened.
    std::optional<Place> nodeProgress;

    /// Whether the last fight was won, but not in the way that its node asks for. Cleared once the map has told the
    /// player.
    bool hasMissedMove = false;

    /// Returns the nodes that this one influences at the moment. A node only has influence while neither of the two is
    /// completed. Only alliance wars have such nodes.
    std::vector<int> GetInfluenced(int node) const;

protected:
    /// Where the mode stores what it offers before a title match; null for a mode without title matches.
    virtual std::shared_ptr<TitleMatchOfferItem>* KeptTitleOffer() { return nullptr; }
    /// Closes paths once the player has gone from the node `from` to the current one. Shared maps override this, since
    /// all members' progress decides which paths are open there.
    virtual void ClosePaths(int from) { SetBranchNodeActiveStatus(from, m_currentNodeIndex); }
    void CountLoss();
    /// Gives the player the current node's rewards and marks the node as completed. Returns false if no node follows
    /// it.
    bool PayAndGoOn(MapPayments& payments);
};
