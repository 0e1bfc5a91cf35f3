// One side of the next match: the player or the opponent, their wrestlers, and their results so far.
#pragma once

#include "backend/QV_User.h"
#include "engine/scene/SceneObject.h"
#include "player/profile/PlayerProfileData.h"
#include "roster/CharacterDetails.h"

class Duelist;
class Grid;
class Label;
class Picture;
class UserLine;

class PanelMenuVersusMatchObject : public Component
{
public:
    std::string figure = "Component/Duelist"; // layout of this side's wrestlers
    Ref<UserLine> line;
    Ref<Label> labelLevel;
    Ref<Picture> textureFlag;
    Ref<Grid> gridSquad;
    Ref<Grid> gridStats; // the numbers of this side's results; between rivals, one more shows the defence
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
        float defense = 0.0f; // rating of the defence; shown only among rivals
        int64_t respect = 0;
        int winStreakBest = 0, winStreak = 0, wins = 0, losses = 0;
        bool isMine = false;
    };
    void Show(const Side& side);
    /// Opens the player's profile. Opponents whom the game makes up have none, so their wrestler is shown.
    void OnButton_Player() { m_openPlayer(); }
    /// Returns both numbers as a text: the wins in green, the losses in red.
    static std::string WinRate(int wins, int losses);

private:
    void ShowStats(const Side& side);

    std::vector<Ref<Duelist>> m_squad;
    std::function<void()> m_openPlayer;
};
