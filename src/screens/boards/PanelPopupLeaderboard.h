// The leaderboard of a contest, with a row for each player, the best first.
//
//     Popups::Open<PanelPopupLeaderboard>(league->name, LeaderboardPlayer::Of(*scores));
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <optional>

class Grid;
class Label;
class ScrollView;
class Title;
struct QV_GameScores;

enum class eSubscriptionVipPassType : int;

struct LeaderboardPlayer
{
    int64_t Rank = 0;
    std::string Name;
    double Points = 0.0;
    std::string Score;      // the score as text
    bool HideScore = false; // whether other players' scores are hidden
    bool Player = false;
    std::string UserName; // the player's name on the server; empty for invented players
    std::string clanId;   // set for a row that stands for a whole alliance

    // This value and the following ones come from the player's profile.
    std::string ClanTag; // the tag of the player's alliance; empty if there is none
    std::string Extra;   // name of the logo of the show that the player has joined; empty: none
    const Title* eCurrTitle = nullptr;
    eSubscriptionVipPassType VipPass{}; // the player's VIP pass; 0: none
    bool SeasonPass = false;

    /// Returns a row for each known score. The local player's name is the one on this device.
    static std::vector<LeaderboardPlayer> Of(const QV_GameScores& scores, bool hideScores = false);
};

class PanelPopupLeaderboard : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<ScrollView> panelPlayers;
    Ref<Grid> gridPlayers;
    Ref<SceneObject> objEmpty; // shown if nobody has played yet
    Ref<SceneObject> buttonTop, buttonPlayer;

    void Describe(Fields& f) override;
    void OnFrame() override;
    void ShowPopup(const std::string& title, const std::vector<LeaderboardPlayer>& players);
    void OnButton_Top();
    void OnButton_You();

private:
    std::optional<size_t> m_you; // the index of the player's row
    size_t m_rows = 0;
};
