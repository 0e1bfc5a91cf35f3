// The rewards of a fight, a node or a whole map, in one list, or in two with captions. Rewards that depend on luck
// aren't shown.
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
    Ref<SceneObject> objEpisode; // used for one list
    Ref<ScrollView> panelEpisodes;
    Ref<Grid> gridEpisodeRewards;
    Ref<SceneObject> objFight; // used for two lists
    Ref<Label> labelFightRewards, labelBeltRewards;
    Ref<ScrollView> scrollFightRewards, scrollBeltRewards;
    Ref<Grid> gridFightRewards, gridBeltRewards;
    Ref<SceneObject> buttonLeft, buttonRight; // lead to the previous and the next rewards

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& title, const Rewards& rewards, bool isClaimed = false);
    /// Shows two lists; the second one is left out if it is empty.
    void ShowPopup(const std::string& title, const Section& first, const Section& second);
    /// Shows a fight's rewards, with the shards that the mode adds, and those for a player who holds its belt.
    void ShowPopup(const std::string& title, const NodeFight& fight, eGameMode mode, eDifficulty target);
    /// Shows the rewards of the map at this place, and which of them the player has. `way` is null if the mode doesn't
    /// record progress.
    void ShowPopup(const EpisodeDifficulty& map, const ModeProgression::Place& place, const MapProgression* way);
    void ShowArrows(bool left, bool right);

private:
    using Items = std::vector<ItemInfo>;
    void Begin(const std::string& title, bool hasTwo);
    static void Load(Grid& grid, ScrollView& scroll, Items items, bool isClaimed);
    void ShowGroupRewards(const EpisodeDifficulty& map);
};
