// Where the player stands on the maps of a mode, for whoever shows a map or fights on it. The story derives from it,
// and so does every other mode whose episodes are crossed node by node.
//
// It promises: a node costs energy once and is ACTIVE from then on; its opponents keep what a match has left them until
// the difficulty begins anew; what a node, a difficulty or a box brings is paid in the same moment in which the records
// change, and one write of the save holds both. Screens only show it afterwards (MapPayments::ToShow).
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
    /// The episode where he stands was finished.
    [[clang::no_destroy]] static inline constinit Event<const MapProgression&> OnEpisodeCompleted;

    int m_currentEpisodeIndex = 0;
    int m_currentDifficultyIndex = 0;
    int m_currentNodeIndex = 0;

    virtual eGameMode Mode() const = 0;
    /// Its section of the save.
    virtual eSave Section() const = 0;
    /// The episode that is played now. Null where there is none.
    virtual std::shared_ptr<EpisodeData> Episode() const = 0;
    /// Null where there is none.
    virtual const DifficultyProgressionData* GetDifficultyData(const Place& place) const = 0;
    DifficultyProgressionData* GetDifficultyData(const Place& place)
    {
        return const_cast<DifficultyProgressionData*>(std::as_const(*this).GetDifficultyData(place));
    }
    /// The map on which the player stands.
    DifficultyProgressionData* CurrentMap() { return GetDifficultyData(GetPlace()); }
    const DifficultyProgressionData* CurrentMap() const { return GetDifficultyData(GetPlace()); }

    /// Of a part that is done: whoever has begun has more than nothing, and nobody is through before the end.
    static int PercentOf(float part);

    // --- What a map shows. LOCKED and false for nodes that there aren't.

    virtual eStatus GetNodeStatus(const Place& place) const;
    bool IsInstantRewardNodeClaimed(const Place& place) const;
    bool GetNodePlayable(int node) const;
    bool GetNodeActive(int node) const;
    /// The reward for the end of that map comes again, although he has had it.
    virtual bool PaysAgain(int) const { return false; }

    // --- Going there

    /// With its opponents as they are by now, and with what the map gives both sides. Null where there is none.
    std::shared_ptr<EpisodeNode> PrepareNode(int node);
    /// The energy for a step: nothing for who has been there already. The first step onto a map has a price of its own.
    int GetTraversalCost(int node) const;
    /// Pays the way and stands there; other ways may close behind him. False, and he stays, without enough energy, or
    /// where no way leads.
    bool EnterNode(int node) { return EnterNode(node, GetTraversalCost(node)); }
    /// For that much energy: whoever sets out with a new team pays for that, also where he has been before.
    bool EnterNode(int node, int energy);
    bool SetNodeActive(int node);
    /// Closes what can't be reached any more once he goes from one to the other.
    void SetBranchNodeActiveStatus(int from, int node, eStatus closed = eStatus::INVALID);

    /// Before he passes a node without a fight: a server may have to know of it first. False: he stays where he is.
    virtual Routine AskToPass(bool& mayPass);
    /// The player has done what the node asks for: won its fight, or only come by where there is none. Pays it and
    /// opens what follows. False when that was the end of the episode.
    virtual bool PassNode() = 0;
    /// The map begins anew, with fresh opponents.
    virtual void ResetProgression() = 0;

    /// The player has lost where he stands, since its map began anew. Events note that.
    bool HasLostHere() const;

    // --- What a fight has left its opponents. Absent: they have all of their health.

    std::optional<float> GetOpponentHealth(int node, int fight, int opponent) const;
    /// At the node where he stands, in the fight that he has chosen.
    std::optional<float> GetOpponentHealth(int opponent, int node) const override;
    void SetOpponentHealthAfterFight(int opponent, float health) override;
    static constexpr int leastHealth = 10; // of who can be fought again

    /// Made once, and kept where the mode says.
    std::shared_ptr<TitleMatchOfferItem> GetTitleOffer() override;

    /// Keeps the enhancement that he has chosen there.
    void HandleStart() override;

    /// Where a fight was won, until the mode's screen has shown what that has opened.
    std::optional<Place> nodeProgress;

    /// The last fight was won in another way than its node asks for: until the map has told it.
    bool hasMissedMove = false;

    /// The nodes that change with that one by now: neither is done. Alliance wars have such.
    std::vector<int> GetInfluenced(int node) const;

protected:
    /// Null for a mode without title matches.
    virtual std::shared_ptr<TitleMatchOfferItem>* KeptTitleOffer() { return nullptr; }
    /// He has come from there. On a map that many share, all that they have done tells which ways are open.
    virtual void CloseWays(int from) { SetBranchNodeActiveStatus(from, m_currentNodeIndex); }
    void CountLoss();
    /// The node where he stands is done and paid. False where nothing follows it.
    bool PayAndGoOn(MapPayments& payments);
};
