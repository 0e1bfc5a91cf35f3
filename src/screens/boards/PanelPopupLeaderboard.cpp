/*
 * Turns fetched scores into rows of plain data and shows them in a scrolling list.
 * LeaderboardPlayer::Of merges the scores with profile data, and ShowPopup makes one row object
 * for each entry. ShowPopup also keeps the number of rows and the index of the local player's row,
 * from which the two buttons work out where to scroll.
 */
#include "screens/boards/PanelPopupLeaderboard.h"

#include "backend/QV_GameScores.h"
#include "backend/QV_User.h"
#include "backend/UserNames.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "online/AsyncGameManager.h"
#include "player/PlayerData.h"
#include "player/profile/PlayerProfileData.h"
#include "screens/boards/PanelPopupLeaderboardObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelPopupLeaderboard);

void PanelPopupLeaderboard::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, panelPlayers, gridPlayers, objEmpty, buttonTop, buttonPlayer,
            &PanelPopupLeaderboard::OnButton_Top, &PanelPopupLeaderboard::OnButton_You);
    SKIPPED(f, m_you, m_rows);
}

// Copies what both the local player and others show from a profile. The passes are checked against
// the current game time, so one that has run out by now isn't shown.
static void FillPlayer(LeaderboardPlayer& player, const PlayerProfileData& profile, eShowType show)
{
    const int64_t now = GameManager::TimeInSeconds();
    player.ClanTag = profile.AllianceTag;
    player.Extra = PanelMenuSquadObject::GetShowSprite(show);
    player.eCurrTitle = profile.GetActiveTitle();
    player.VipPass = profile.GetValidVipPass(now);
    player.SeasonPass = profile.IsSeasonPassValid(now);
}

static void IntroduceYou(LeaderboardPlayer& you)
{
    you.Player = true;
    you.Name = AsyncGameManager::GetUserName();
    FillPlayer(you, PlayerProfileData::Mine(), PlayerData::Current().m_profileSelectData.m_TeamSelectShowType);
}

// The two parts of the server's user record are parsed separately: the extras hold the profile,
// the custom data the chosen show.
static void FillOtherPlayer(LeaderboardPlayer& player, const QV_User& user)
{
    PlayerProfileData profile;
    ProfileSelectData summary;
    profile.Load(user.extras);
    summary.Load(user.customData);
    FillPlayer(player, profile, summary.m_TeamSelectShowType);
}

std::vector<LeaderboardPlayer> LeaderboardPlayer::Of(const QV_GameScores& scores, bool hideScores)
{
    std::vector<LeaderboardPlayer> players;
    // The global scores come first, then the nearby ones, each in the order received. Nothing is
    // sorted or merged here, so a score that is in both lists gets two rows.
    for (const auto* list : {&scores.global, &scores.nearBy})
        for (const QV_GameScore& each : *list) {
            // Alliances and bots have no personal profile to open. Their UserName stays empty,
            // which makes PanelPopupLeaderboardObject ignore touches on the row.
            const bool isPerson = !each.IsClanBased() && !UserNames::IsBotUserName(each.userName);
            // This reference holds only until the next emplace_back, which may move the entries,
            // so each entry is completed within its own turn.
            LeaderboardPlayer& player = players.emplace_back();
            player.Rank = each.rank;
            player.Name = each.name;
            player.Points = each.score;
            // Rounded down, so 99.7 is shown as 99 and not as 100. Points keeps the exact value.
            player.Score = Texts::Fill("{0:n0}", std::floor(each.score));
            player.HideScore = hideScores;
            player.UserName = isPerson ? each.userName : "";
            player.clanId = each.clanId;
            // The local player's data comes from this device, even if the server sent a user
            // record. Without such a record, another person's profile fields keep their defaults.
            if (each.DidPlayed())
                IntroduceYou(player);
            else if (isPerson && each.user)
                FillOtherPlayer(player, *each.user);
        }
    return players;
}

void PanelPopupLeaderboard::ShowPopup(const std::string& title, const std::vector<LeaderboardPlayer>& players)
{
    constexpr size_t seenAtOnce = 6;
    labelTitle->SetText(title);
    // If the player has several rows, the first one counts.
    const auto you = std::ranges::find(players, true, &LeaderboardPlayer::Player);
    m_rows = players.size();
    m_you = you == players.end() ? std::nullopt : std::optional(static_cast<size_t>(you - players.begin()));
    const auto rows =
        Templates::MakeMany<PanelPopupLeaderboardObject>("03_UI_Assets/Prefabs/Popup/PanelPopupLeaderboardObject",
                                                         gridPlayers->Object(), players.size(), "Player_{0:D2}");
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnablePlayer(players[i]);
    gridPlayers->Reposition();
    objEmpty->SetActive(players.empty());
    // A list of six rows or fewer gets neither button. The second one also needs a row of the
    // player's own.
    buttonTop->SetActive(m_rows > seenAtOnce);
    buttonPlayer->SetActive(m_rows > seenAtOnce && m_you);
    // The rows have changed, so the old bounds are dropped before the list goes back to its start.
    panelPlayers->InvalidateBounds();
    panelPlayers->ResetPosition();
}

/// The way to the top is only of use farther down.
void PanelPopupLeaderboard::OnFrame()
{
    constexpr float atTop = 0.001f;
    buttonTop->Get<Button>()->SetEnabled(panelPlayers->Progress().y > atTop);
}

void PanelPopupLeaderboard::OnButton_Top() { panelPlayers->SetProgress(Vec2(0.0f)); }

void PanelPopupLeaderboard::OnButton_You()
{
    // Progress runs from 0 at the first row to 1 at the last: index 10 of 21 rows gives 10 / 20 =
    // 0.5. ShowPopup offers the button only for more than six rows, so the divisor is at least 6.
    if (m_you) panelPlayers->SetProgress({0.0f, static_cast<float>(*m_you) / static_cast<float>(m_rows - 1)});
}
