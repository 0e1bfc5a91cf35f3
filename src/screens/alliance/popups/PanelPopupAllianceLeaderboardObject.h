// A row of PanelPopupAllianceLeaderboard: the rank of a member or of a whole alliance.
#pragma once

#include "engine/scene/Component.h"

#include <cstdint>
#include <memory>
#include <string>

class Label;
class Picture;
class Sprite;
class UserLine;
struct QV_User;

struct AllianceStanding
{
    int64_t rank = 0;
    double score = 0.0;
    bool isPlayers = false;
    // the member in this row; null if the row shows an alliance, which `name`, `clanId` and `customData` describe
    std::shared_ptr<const QV_User> user;
    std::string name, clanId, customData;
    bool hasLeft = false; // whether the member has left the alliance, which still counts their points
};

class PanelPopupAllianceLeaderboardObject : public Component
{
public:
    Ref<Sprite> spriteBkg;
    Ref<Label> labelRank, labelName, labelLoyalty;
    Ref<Picture> textureClan;
    Ref<UserLine> line;

    void Describe(Fields& f) override;
    void EnablePlayer(const AllianceStanding& standing);
    void OnButton_Selected();

private:
    std::shared_ptr<const QV_User> _user;
    std::string clanID;
};
