// What a fight, a node or a whole map gives: one list of rewards, or two of them with captions. Those that can be
// missed aren't told.
//
//     Popups::Open<PanelPopupRewards>(title, reward.m_ItemList);
#pragma once

#include "fight/flow/ModeProgression.h"
#include "items/ItemInfo.h"
#include "items/RewardItem.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class ScrollView;
class EpisodeDifficulty;
class MapProgression;
struct NodeFight;
enum class eDifficulty : int;
enum class eGameMode : int;

class PanelPopupRewards : public PopUpBase
{
public:
    using Rewards = std::vector<RewardItem>;
    struct Section
    {
        std::string caption;
        Rewards rewards;
        bool isClaimed = false;
    };

    Ref<Label> labelTitle;
    Ref<SceneObject> objEpisode; // one list
    Ref<ScrollView> panelEpisodes;
    Ref<Grid> gridEpisodeRewards;
    Ref<SceneObject> objFight; // two lists
    Ref<Label> labelFightRewards, labelBeltRewards;
    Ref<ScrollView> scrollFightRewards, scrollBeltRewards;
    Ref<Grid> gridFightRewards, gridBeltRewards;
    Ref<SceneObject> buttonLeft, buttonRight; // to the rewards before and behind these

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& title, const Rewards& rewards, bool isClaimed = false);
    /// The second one is left out where it has nothing.
    void ShowPopup(const std::string& title, const Section& first, const Section& second);
    /// With the shards that all fights of the mode bring, and what there is for whoever holds its belt.
    void ShowPopup(const std::string& title, const NodeFight& fight, eGameMode mode, eDifficulty target);
    /// Of a map that lies at that place, with what the player has of it already. Null for a way that isn't recorded.
    void ShowPopup(const EpisodeDifficulty& map, const ModeProgression::Place& place, const MapProgression* way);
    void ShowArrows(bool left, bool right);

private:
    using Items = std::vector<ItemInfo>;
    void Begin(const std::string& title, bool hasTwo);
    static void Load(Grid& grid, ScrollView& scroll, Items items, bool isClaimed);
    void ShowGroupRewards(const EpisodeDifficulty& map);
};
