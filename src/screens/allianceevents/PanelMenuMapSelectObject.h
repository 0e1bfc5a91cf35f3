// The cards of PanelMenuBattleGroupSelect.
#pragma once

#include "screens/nodemap/PanelMenuEpisodeSelectObject.h"
#include "social/alliance/AllianceWallet.h"

class AllianceEventProgressionData;
class BattleGroupData;
class EventSetData;

/// A map that a group can play, and its price for the alliance.
class PanelMenuMapSelectObject : public PanelMenuEpisodeSelectObject
{
public:
    Ref<Label> labelMapMultiplier; // the factor for points that are won on the map
    Ref<Label> labelNeeded;        // the number of members for whom the map is made

    void Describe(Fields& f) override;
    /// Shows the map. `price` is what it adds to the price of the maps that were chosen before.
    void EnableMap(const AllianceEventProgressionData& sets, int map, const AllianceWallet::Price& price);
    /// Updates whether the treasury can pay, since members may give to it at any time.
    void ShowPrice();
    void OnButton_Select() override;
    void OnButton_Rewards() override;

private:
    int m_map = 0;
    AllianceWallet::Price m_price;
};

/// The card of a group of members, who play one map together in the running set (round).
class PanelMenuBattleGroupSelectObject : public PanelMenuEpisodeSelectObject
{
public:
    Ref<Label> labelMap, labelNeeded, labelNumberUsers, labelPoints;
    // button to watch the group; replaces `buttonSelect` if the player is in another group
    Ref<SceneObject> objSpectate;

    void Describe(Fields& f) override;
    void EnableGroup(const AllianceEventProgressionData& sets, const BattleGroupData& group);
    void OnButton_Select() override;
    void OnButton_Rewards() override;
    void OnButton_Spectate();

private:
    int m_map = 0, m_group = 0;
};

/// The card of a set (a round of the event) that is over.
class PanelMenuBattleGroupHistoryObject : public Component
{
public:
    Ref<Label> labelDifficulty, labelBattlegroupCount, labelPointsEarned, labelPrestigeEarned, labelUserCount,
        labelPercentageCompletion;

    void Describe(Fields& f) override;
    void EnableSet(const EventSetData& set);
};
