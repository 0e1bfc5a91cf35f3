/*
 * Sorts the players by score and makes one row for each. The titles of the columns follow the same
 * rules as the rows, so a column without values has no title. Names and the online state come
 * partly from the player's alliance, which may be absent.
 */
#include "screens/nodemap/popups/PanelPopupNodePlayers.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/nodemap/popups/PanelPopupNodePlayerObject.h"
#include "social/events/CooperativeTargets.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupNodePlayers);

void PanelPopupNodePlayers::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelScore, labelDefeats, panelPlayers, gridPlayers);
}

/// Lists the players with the highest scores first.
void PanelPopupNodePlayers::ShowPopup(const std::string& title, std::vector<CoopPlayerStats> players,
                                      bool countsDefeats)
{
    labelTitle->SetText(title);
    // Has to come before the call of front() below, which needs at least one player.
    if (players.empty()) return ClosePopup(true);
    // Players with equal scores keep the order in which they were passed.
    std::ranges::stable_sort(players, std::greater(), &CoopPlayerStats::totalScore);
    // After sorting, the first player has the highest score. If that is 0, nobody has scored and
    // the title is hidden.
    labelScore->Object().SetActive(players.front().totalScore > 0);
    labelDefeats->Object().SetActive(countsDefeats);
    const auto clan = PanelMenuAllianceBase::MyClan();
    const auto rows =
        Templates::MakeMany<PanelPopupNodePlayerObject>("03_UI_Assets/Prefabs/Popup/PanelPopupNodePlayerObject",
                                                        gridPlayers->Object(), players.size(), "Player_{0:D2}");
    for (size_t i = 0; i < rows.size(); ++i) {
        // A player counts as online if either source says so. Without an alliance, only the first
        // is asked.
        const bool isOnline =
            QV_AsyncMultiplayer::IsMatched(players[i].userName) || (clan && clan->IsMemberOnline(players[i].userName));
        rows[i]->EnablePlayer(AllianceNames::OfMember(clan.get(), players[i].userName, players[i].name), players[i],
                              isOnline, countsDefeats);
    }
    gridPlayers->Reposition();
    panelPlayers->ResetPosition();
}
