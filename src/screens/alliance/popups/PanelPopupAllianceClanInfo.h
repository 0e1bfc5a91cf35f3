// The description and the members of an alliance. From here the player joins it, asks to join, or accepts an
// invitation.
//
//     PanelPopupAllianceClanInfo::OpenForAlliance(clan.id); // asks the servers for it first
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
    // for joining the alliance; in the player's own one, for leaving or dissolving it
    Ref<SceneObject> buttonJoin, buttonLeave, buttonDissolve;
    Ref<Label> labelJoin;

    /// Opens the popup for this alliance. `inviteID`: the invitation that has led the player here, if any.
    static void OpenForAlliance(const std::string& clanId, const std::string& inviteID = {});

    void Describe(Fields& f) override;
    void ShowPopup(const Clan& clan, const std::string& inviteID);
    void OnButton_Join();
    void OnButton_Leave();
    void OnButton_Dissolve();

private:
    void UpdateJoinRequest();
    /// Says why the player can't join; empty if they can.
    std::string Obstacle() const;
    std::string ObstacleOfMember() const;

    Clan _clan;
    std::string _inviteID;
};
