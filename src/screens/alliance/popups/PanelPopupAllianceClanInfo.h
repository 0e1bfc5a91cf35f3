// What an alliance is like and who is in it. From here the player joins it, asks to be let in, or accepts an
// invitation.
//
//     PanelPopupAllianceClanInfo::Look(clan.id); // asks the servers for it first
#pragma once

#include "social/alliance/AllianceManager.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class Picture;
class ScrollView;

class PanelPopupAllianceClanInfo : public PopUpBase
{
public:
    using Clan = AllianceManager::Clan;

    Ref<Label> labelTitle, labelType, labelMembers, labelDesc, labelLeader, labelDateCreated, labelSeasonRank;
    Ref<Picture> textureIcon, textureCountry;
    Ref<ScrollView> scrollMembers;
    Ref<Grid> gridMembers;
    Ref<SceneObject> buttonJoin, buttonLeave, buttonDissolve; // the last two in his own
    Ref<Label> labelJoin;

    /// With the invitation that he looks at, if any.
    static void Look(const std::string& clanId, const std::string& inviteID = {});

    void Describe(Fields& f) override;
    void ShowPopup(const Clan& clan, const std::string& inviteID);
    void OnButton_Join();
    void OnButton_Leave();
    void OnButton_Dissolve();

private:
    void UpdateJoinRequest();
    /// Why he can't join, in words; empty where he can.
    std::string Obstacle() const;
    std::string ObstacleOfMember() const;

    Clan _clan;
    std::string _inviteID;
};
