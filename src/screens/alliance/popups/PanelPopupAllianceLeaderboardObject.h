// A place in PanelPopupAllianceLeaderboard: a member's, or a whole alliance's.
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
    std::shared_ptr<const QV_User> user; // null for an alliance, which has the next members instead
    std::string name, clanId, customData;
    bool hasLeft = false; // whether a former member's points are still counted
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
