// The description of the player's alliance. Its leader can change or dissolve it here, and members can leave it.
#pragma once

#include "screens/alliance/PanelMenuAllianceBase.h"

class Grid;
class Label;
class PanelMenuNodeSelectShardObject;
class Picture;

class PanelMenuAllianceInfo : public PanelMenuAllianceBase
{
public:
    Ref<Picture> textureIcon, textureCountry;
    Ref<Label> labelAllianceName, labelDescription, labelAllianceType, labelMembers, labelRating, labelLeader,
        labelDateCreated, labelSeasonRank;
    // shows how many shards are collected for the next loot case of the alliance's events
    Ref<PanelMenuNodeSelectShardObject> shardObject;
    Ref<Grid> gridButtons;
    Ref<SceneObject> buttonEdit, buttonLeave, buttonDissolve;

    void Describe(Fields& f) override;
    void OnButton_IconSelect();
    void OnButton_Edit();
    void OnButton_Leave();
    void OnButton_Dissolve();
    void OnButton_Search();
    void OnButton_Leaderboard();

protected:
    void PrepareEnablePanel(bool instant) override;

private:
    void LoadInfo();
};
