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
class Widget;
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

    Ref<Widget> frame;
    Ref<Label> labelTitle;
    Ref<SceneObject> objEpisode; // contains the list, if there is only one
    Ref<ScrollView> panelEpisodes;
    Ref<Grid> gridEpisodeRewards;
    Ref<SceneObject> objFight; // contains the lists, if there are two
    Ref<Label> labelFightRewards, labelBeltRewards;
    Ref<ScrollView> scrollFightRewards, scrollBeltRewards;
    Ref<Grid> gridFightRewards, gridBeltRewards;
    Ref<SceneObject> buttonLeft, buttonRight; // buttons that lead to the previous and the next page of rewards

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& title, const Rewards& rewards, bool isClaimed = false);
    /// Shows two lists; the second one is left out if it is empty.
    void ShowPopup(const std::string& title, const Section& first, const Section& second);
    /// Shows a fight's rewards at the difficulty `target`, including the shards that the mode adds. The second list has
    /// the additional rewards for players who hold the champion's belt of this mode.
    void ShowPopup(const std::string& title, const NodeFight& fight, eGameMode mode, eDifficulty target);
    /// Shows the rewards of the map at this place, and marks those that the player has already got. `way` is null if
    /// the mode doesn't record progress.
    void ShowPopup(const EpisodeDifficulty& map, const ModeProgression::Place& place, const MapProgression* way);
    void ShowArrows(bool left, bool right);

private:
    using Items = std::vector<ItemInfo>;
    void Begin(const std::string& title, bool hasTwo);
    /// Shows the items in a single list. The popup is as wide as they need, and a few of them are shown larger.
    void LoadAlone(Items items, bool isClaimed);
    static void Load(Grid& grid, ScrollView& scroll, Items items, bool isClaimed);
    void ShowGroupRewards(const EpisodeDifficulty& map);
};
