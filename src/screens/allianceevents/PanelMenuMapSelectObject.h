// Cards of PanelMenuBattleGroupSelect.
#pragma once

#include "screens/nodemap/PanelMenuEpisodeSelectObject.h"
#include "social/alliance/AllianceWallet.h"

class AllianceEventProgressionData;
class BattleGroupData;
class EventSetData;

/// A map that a group can take, and what that costs the alliance.
class PanelMenuMapSelectObject : public PanelMenuEpisodeSelectObject
{
public:
    Ref<Label> labelMapMultiplier; // more points for what is taken there
    Ref<Label> labelNeeded;        // how many members it is made for

    void Describe(Fields& f) override;
    /// The price is what it adds to those that were chosen before it.
    void EnableMap(const AllianceEventProgressionData& sets, int map, const AllianceWallet::Price& price);
    /// Members give while he chooses.
    void ShowPrice();
    void OnButton_Select() override;
    void OnButton_Rewards() override;

private:
    int m_map = 0;
    AllianceWallet::Price m_price;
};

/// A group of the set that runs.
class PanelMenuBattleGroupSelectObject : public PanelMenuEpisodeSelectObject
{
public:
    Ref<Label> labelMap, labelNeeded, labelNumberUsers, labelPoints;
    Ref<SceneObject> objSpectate; // in place of the other button, where he belongs to another one

    void Describe(Fields& f) override;
    void EnableGroup(const AllianceEventProgressionData& sets, const BattleGroupData& group);
    void OnButton_Select() override;
    void OnButton_Rewards() override;
    void OnButton_Spectate();

private:
    int m_map = 0, m_group = 0;
};

/// A set that is over.
class PanelMenuBattleGroupHistoryObject : public Component
{
public:
    Ref<Label> labelDifficulty, labelBattlegroupCount, labelPointsEarned, labelPrestigeEarned, labelUserCount,
        labelPercentageCompletion;

    void Describe(Fields& f) override;
    void EnableSet(const EventSetData& set);
};
