/*
 * Keeps two lists, members at index 0 and alliances at index 1, and shows the one that the toggle
 * has selected. The answers for them come separately and in any order; each passes through Take,
 * which stores it and redraws if its list is on screen. Switching therefore needs no new request.
 * ShowPopup selects a list before it asks, so the player sees the waiting text meanwhile. Entries
 * with less than one whole point are left out of both lists.
 */
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"

#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "online/Question.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/settings/PanelMenuSettingMultipleToggleObject.h"
#include "social/alliance/MemberNames.h"
#include "social/season/SeasonStanding.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/shared/Rows.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelPopupAllianceLeaderboard);

using Backend = QV_AsyncMultiplayer;
using Base = PanelMenuAllianceBase;

void PanelPopupAllianceLeaderboard::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, toggleLists, scrollRows, gridRows, labelPleaseWait, objHelp, objYouButton,
            &PanelPopupAllianceLeaderboard::OnButton_Toggle, &PanelPopupAllianceLeaderboard::OnButton_You,
            &PanelPopupAllianceLeaderboard::OnButton_Info);
    SKIPPED(f, m_list, m_lists, m_count, m_you);
}

void PanelPopupAllianceLeaderboard::ShowPopup(const std::shared_ptr<EventData>& season)
{
    // for a season, the list of alliances is shown first, since alliances compete in it
    OnButton_Toggle(season ? 1 : 0);
    labelTitle->SetText(season ? season->league->name : Texts::Get("k_ALLIANCE_BOARD_TITLE"));
    if (!season) return AskForAll();
    AskFor(*season);
}

static constexpr const char* noAlliance = "k_ALLIANCE_AL_GLOBAL_ALLIANCE_LB_EMPTY";
static constexpr const char* noAnswer = "k_ALLIANCE_AL_GLOBAL_ALLIANCE_LB_F";

void PanelPopupAllianceLeaderboard::AskForAll()
{
    constexpr int most = 20;
    // Ignores its argument, because Members reads the player's alliance anew at each call. That
    // lets the same function serve for the first display, with null, and for the answer.
    const auto takeMembers = [this](const std::shared_ptr<QV_Clan>*) {
        // shows the members as this device knows them, until the servers answer or if they never do
        Take(0, {Members(), "k_ALLIANCE_BOARD_EMPTY"});
    };
    takeMembers(nullptr);
    Question::Ask(
        Backend::OnClanListMembersSuccessEvent,
        [](Backend& backend, Question::Tag tag) { backend.clans.GetClanMembers(true, tag); }, Bind(this, takeMembers),
        true);
    Question::Ask(
        Backend::OnGetGameScoresSuccessEvent,
        [](Backend& backend, Question::Tag tag) {
            backend.GetGameScores(QV_ServerLayer::GlobalLeaderboardId, most, {}, tag);
        },
        Bind(this,
             [this](const QV_GameScores* board) {
                 // Null means that no board came, which gets a text of its own; a board without
                 // entries says that there are no alliances in it.
                 Take(1, board ? List{Alliances(*board), noAlliance} : List{{}, noAnswer});
             }),
        true);
}

void PanelPopupAllianceLeaderboard::AskFor(const EventData& season)
{
    constexpr const char* wasQuiet = "k_AL_SEASON_EMPTY";
    // Once the season is completed, an empty list is explained by another text than while points
    // can still come in.
    const bool isOver = season.Status() == QV_LeagueStatus::Completed;
    const char* noMember = isOver ? wasQuiet : "k_ALLIANCE_BOARD_EMPTY";
    const char* nobody = isOver ? wasQuiet : noAlliance;
    // The two requests are independent: if one fails, its list shows the failure text and the
    // other list is still filled.
    SeasonStanding::RequestBoard(season, "fight", Bind(this, [this, noMember](const QV_GameScores* board) {
                                     Take(0, board ? List{MembersOf(*board), noMember} : List{{}, noAnswer});
                                 }));
    SeasonStanding::RequestBoard(season, "alliance", Bind(this, [this, nobody](const QV_GameScores* board) {
                                     Take(1, board ? List{Alliances(*board), nobody} : List{{}, noAnswer});
                                 }));
}

void PanelPopupAllianceLeaderboard::Take(int list, List told)
{
    m_lists[static_cast<size_t>(list)] = std::move(told);
    // An answer for the hidden list is just stored. If alliances arrive while the members are
    // shown, OnButton_Toggle(1) displays them later.
    if (list == m_list) Show(m_lists[static_cast<size_t>(list)]);
}

void PanelPopupAllianceLeaderboard::OnButton_Toggle(int list)
{
    m_list = list;
    toggleLists->SetActiveIndex(list);
    Show(m_lists[static_cast<size_t>(list)]);
}

/// Returns the score in whole points; 0 if the member has none.
static double Points(double score) { return std::isfinite(score) ? std::floor(score) : 0.0; }

PanelPopupAllianceLeaderboard::Standings PanelPopupAllianceLeaderboard::Members()
{
    Standings members;
    const auto clan = Base::MyClan();
    // Without an alliance the list stays empty, and Show puts the text there instead.
    if (!clan) return members;
    for (const auto& user : clan->members)
        if (const double points = user->profileScores ? Points(user->profileScores->Loyalty()) : 0.0; points > 0.0)
            members.push_back({.score = points, .isPlayers = Base::IsMe(*user), .user = user});
    // Highest points first. Members with equal points keep the order that they have in the
    // alliance.
    std::ranges::stable_sort(members, std::greater(), &AllianceStanding::score);
    // Ranks follow the sorted places, so equal points don't share one: 50, 30 and 30 points give
    // ranks 1, 2 and 3.
    for (size_t i = 0; i < members.size(); ++i) members[i].rank = static_cast<int64_t>(i) + 1;
    return members;
}

/// Returns the members with their points on the season's board.
PanelPopupAllianceLeaderboard::Standings PanelPopupAllianceLeaderboard::MembersOf(const QV_GameScores& board)
{
    Standings members;
    const auto clan = Base::MyClan();
    // Relies on the order of the board and doesn't sort. Ranks count the entries kept, so skipped
    // ones leave no gap: if the second of three has no points, the third gets rank 2.
    for (const QV_GameScore& entry : board.global)
        if (entry.user && Points(entry.score) > 0.0)
            members.push_back({.rank = static_cast<int64_t>(members.size()) + 1,
                               .score = Points(entry.score),
                               .isPlayers = Base::IsMe(*entry.user),
                               .user = entry.user,
                               .hasLeft = MemberNames::HasLeft(clan.get(), entry.user->userName)});
    return members;
}

/// Returns the best alliances, followed by the player's own if it isn't among them.
PanelPopupAllianceLeaderboard::Standings PanelPopupAllianceLeaderboard::Alliances(const QV_GameScores& board)
{
    Standings alliances;
    const auto own = Base::MyClan();
    // Takes the rank from the board, unlike MembersOf, since the player's alliance may stand far
    // below the others. `isPlayers` may be true only if `own` is set, because its name, id and
    // crest are then read from there.
    const auto add = [&](const QV_GameScore& entry, bool isPlayers) {
        if (Points(entry.score) <= 0.0) return;
        alliances.push_back({.rank = entry.rank,
                             .score = Points(entry.score),
                             .isPlayers = isPlayers,
                             .name = isPlayers ? AllianceNames::TagAndName(*own) : ClanTitle::NameOf(entry.name),
                             .clanId = isPlayers ? own->id : entry.clanId,
                             .customData = isPlayers ? own->customData : entry.customData});
    };
    for (const QV_GameScore& entry : board.global) add(entry, own && entry.clanId == own->id);
    // Has to follow the loop, which may have added the player's alliance already. If 20 alliances
    // are listed and the player's is at rank 57, it becomes row 21 and still shows 57. Without
    // points it is dropped by `add`.
    if (own && board.you && std::ranges::none_of(alliances, &AllianceStanding::isPlayers)) add(*board.you, true);
    return alliances;
}

void PanelPopupAllianceLeaderboard::Show(const List& list)
{
    constexpr size_t seenAtOnce = 5;
    const Standings& standings = list.standings;
    // One row for each standing, so the loop below can use the same index for both.
    const auto rows = Rows::MakeRows<PanelPopupAllianceLeaderboardObject>(
        *gridRows, "03_UI_Assets/Prefabs/Popup/PanelPopupAllianceLeaderboardObject", standings.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnablePlayer(standings[i]);
    const auto you = std::ranges::find(standings, true, &AllianceStanding::isPlayers);
    m_count = standings.size();
    // Index of the player's row, counted from 0, or nothing if the player isn't in the list.
    // OnButton_You scrolls by it, so it must be renewed together with m_count whenever another
    // list is shown.
    m_you = you == standings.end() ? std::nullopt : std::optional(static_cast<size_t>(you - standings.begin()));
    // The button is of use when the list is longer than what fits on the screen: it appears from 6
    // rows on.
    objYouButton->SetActive(m_you && m_count > seenAtOnce);
    labelPleaseWait->Object().SetActive(standings.empty());
    labelPleaseWait->SetText(Texts::Get(list.whereEmpty));
    // The rows must be in place before the bounds are measured, and the bounds must be up to date
    // before the list returns to its start.
    gridRows->Reposition();
    scrollRows->InvalidateBounds();
    scrollRows->ResetPosition();
}

void PanelPopupAllianceLeaderboard::OnButton_You()
{
    // Turns the row into a share of the way down: with 21 rows, index 10 gives 10 / 20 = 0.5 and
    // the last row gives 1. Show offers the button from 6 rows on, so the divisor is then at least
    // 5.
    if (m_you) scrollRows->SetProgress({0.0f, static_cast<float>(*m_you) / static_cast<float>(m_count - 1)});
}

void PanelPopupAllianceLeaderboard::OnButton_Info()
{
    PanelTooltip::AttemptShowTooltip(*objHelp, Texts::Get("k_ALLIANCE_HELP_INFO_LEADERBOARD_POINTS"),
                                     {.width = 512, .seconds = 5.0f, .follow = PanelTooltip::Follow::UntilMoved});
}
