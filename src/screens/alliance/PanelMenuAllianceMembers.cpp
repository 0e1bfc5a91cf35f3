/*
 * Lists the members of the player's alliance and rebuilds the list whenever one of the subscribed
 * events arrives. LoadMembers does the filling, both on enabling and on each event, always from
 * the current clan.
 */
#include "screens/alliance/PanelMenuAllianceMembers.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/save/PlayerSaveData.h"
#include "screens/alliance/players/PanelMenuAllianceMemberObject.h"
#include "screens/alliance/popups/PanelPopupAllianceUserSearch.h"
#include "screens/chat/WhoIsThere.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelMenuAllianceMembers);

void PanelMenuAllianceMembers::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, scrollMembers, gridMembers, labelMembersTotal, &PanelMenuAllianceMembers::OnButton_Search);
}

void PanelMenuAllianceMembers::PrepareEnablePanel(bool)
{
    // The columns are fitted to the widget around the scroll view before the grid is filled.
    Rows::FitColumns(*gridMembers, *scrollMembers->Object().Parent()->Get<Widget>());
    LoadMembers();
    // Only enabling resets the position. LoadMembers doesn't, so a refresh won't send a reading
    // player back to the start.
    scrollMembers->ResetPosition();
    const auto refresh = [this](const auto&...) { LoadMembers(); };
    sinceFilled.Add(AllianceManager::OnClanRefreshed, this, refresh);
    sinceFilled.Add(AllianceManager::OnClanActivity, this, refresh);
    sinceFilled.Add(QV_AsyncMultiplayer::OnChatChannelsRefreshedEvent, this, refresh);
    sinceFilled.Add(PlayerSaveData::OnProfileChanged, this, refresh);
    // The requests follow the subscriptions, so that an event raised by an immediate answer isn't
    // missed.
    WhoIsThere::AskMembersForState();
    if (QV_AsyncMultiplayer::IsInitialized()) QV_AsyncMultiplayer::Instance()->clans.GetClanMembers(false, {});
}

void PanelMenuAllianceMembers::LoadMembers()
{
    const Clan clan = MyClan();
    // Without a clan, the old list stays.
    if (!clan) return;
    labelMembersTotal->SetText(Text::Format("{0}/{1}", clan->memberCount, clan->memberMax));
    PanelMenuAllianceMemberObject::Fill(*gridMembers, *clan);
}

void PanelMenuAllianceMembers::OnButton_Search() { Popups::Open<PanelPopupAllianceUserSearch>(); }
