// One side of the next match: who he is, who fights for him, and how he has done so far.
#pragma once

#include "backend/QV_User.h"
#include "engine/scene/SceneObject.h"
#include "player/profile/PlayerProfileData.h"
#include "roster/CharacterDetails.h"

class Grid;
class Label;
class PanelMenuSquadObject;
class Picture;
class UserLine;

class PanelMenuVersusMatchObject : public Component
{
public:
    Ref<UserLine> line;
    Ref<Label> labelLevel;
    Ref<Picture> textureFlag;
    Ref<Grid> gridSquad;
    Ref<Grid> gridStats; // of these; rivals also show who defends them
    Ref<SceneObject> objDefense, objRespect, objWinStreakBest;
    Ref<Label> labelDefenders, labelDefense, labelRespect;
    Ref<Label> labelWinStreakBest, labelWinStreak, labelWinRate;

    void Describe(Fields& f) override;
    void OnCreated() override;
    struct Side
    {
        QV_User user;
        PlayerProfileData profile;
        int level = 1;
        CharacterDetails::Squad squad;
        float defense = 0.0f; // its rating; it only counts among rivals
        int64_t respect = 0;
        int winStreakBest = 0, winStreak = 0, wins = 0, losses = 0;
        bool isMine = false;
    };
    void Show(const Side& side);
    /// Green wins, red losses.
    static std::string WinRate(int wins, int losses);

private:
    void ShowStats(const Side& side);

    std::vector<Ref<PanelMenuSquadObject>> m_squad;
};
