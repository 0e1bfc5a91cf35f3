// Who stands where in a contest: one row for each player, the best first.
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
    std::string Score;      // as it is shown
    bool HideScore = false; // from others
    bool Player = false;
    std::string UserName; // by whom the server knows him; empty for those whom the game has made up
    std::string clanId;   // of a whole alliance

    // What his profile says.
    std::string ClanTag; // of his alliance; empty without one
    std::string Extra;   // the sprite of his show; empty without one
    const Title* eCurrTitle = nullptr;
    eSubscriptionVipPassType VipPass{}; // none
    bool SeasonPass = false;

    /// All that were fetched. The player is called as he calls himself.
    static std::vector<LeaderboardPlayer> Of(const QV_GameScores& scores, bool hideScores = false);
};

class PanelPopupLeaderboard : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<ScrollView> panelPlayers;
    Ref<Grid> gridPlayers;
    Ref<SceneObject> objEmpty; // nobody has played yet
    Ref<SceneObject> buttonTop, buttonPlayer;

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& title, const std::vector<LeaderboardPlayer>& players);
    void OnButton_Top();
    void OnButton_You();

private:
    std::optional<size_t> m_you; // his row
    size_t m_rows = 0;
};
