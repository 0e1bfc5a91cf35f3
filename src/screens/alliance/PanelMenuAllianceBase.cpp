/*
 * Answers questions about the player, the alliance and the member's rights from the backend's
 * current data, and opens the dialogs shared by the alliance's pages. Nothing about the player is
 * cached, so each call reflects the present login and alliance. The checks of rights build on
 * Player() and give false when nobody is logged in.
 */
#include "screens/alliance/PanelMenuAllianceBase.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Texts.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

using Backend = QV_AsyncMultiplayer;

QV_Player* PanelMenuAllianceBase::Player()
{
    // The backend keeps ownership of the player, so callers shouldn't store this pointer.
    return Backend::IsInitialized() ? Backend::Instance()->player.get() : nullptr;
}

PanelMenuAllianceBase::Clan PanelMenuAllianceBase::MyClan() { return Player() ? Player()->clan : nullptr; }
bool PanelMenuAllianceBase::IsMyClan(const Clan& clan)
{
    return clan && Player() && Player()->IsJoinedToClan(clan->id);
}
bool PanelMenuAllianceBase::IsMe(const QV_User& user) { return Player() && Player()->IsMatched(user.userName); }
bool PanelMenuAllianceBase::IsToLast() { return Player() && !Player()->IsFreeToJoin(); }
// The leader of a group of strangers isn't an owner here, even with the owner's role.
// IsOwnerColeader makes no such distinction.
bool PanelMenuAllianceBase::IsOwner() { return IsToLast() && Player()->clanRole == ClanRole::owner; }
bool PanelMenuAllianceBase::IsOwnerColeader() { return Player() && Player()->LeadsClan(); }

const ClanRulesData& PanelMenuAllianceBase::Rules()
{
    // Stands in while there is no AllianceManager. It is never destroyed, so the returned
    // reference stays valid even during shutdown.
    static const ClanRulesData& none = *new ClanRulesData;
    AllianceManager* manager = AllianceManager::Instance();
    return manager ? manager->ClanRules() : none;
}

std::string PanelMenuAllianceBase::GetPopUpTitleText(API api)
{
    switch (api) {
    case API::Search:
        return Texts::Get("k_POP_ALLIANCE_AL_SEARCH_TITLE");
    case API::JoinRequest:
    case API::RespondJoins:
        return Texts::Get("k_POP_ALLIANCE_AL_JOIN_TITLE");
    case API::LeaveClan:
        return Texts::Get("k_POP_ALLIANCE_AL_LEAVE_TITLE");
    case API::Create:
        return Texts::Get("k_POP_ALLIANCE_AL_CREATE_TITLE");
    case API::RemoveMember:
        return Texts::Get("k_POP_ALLIANCE_AL_REMOVE_TITLE");
    case API::DeleteClan:
        return Texts::Get("k_POP_ALLIANCE_AL_DELETE_TITLE");
    case API::TransferOwnership:
        return Texts::Get("k_POP_ALLIANCE_AL_TRANSFER_TITLE");
    case API::PromoteMember:
        return Texts::Get("k_POP_ALLIANCE_AL_PROMOTE_TITLE");
    case API::DemoteMember:
        return Texts::Get("k_POP_ALLIANCE_AL_DEMOTE_TITLE");
    // Requests without a title of their own get the general one of the alliance's page.
    default:
        return Texts::Get("k_NAV_ALLIANCE");
    }
}

void PanelMenuAllianceBase::OnAllianceOkPopup(API api, const std::string& body)
{
    PanelPopupOk::OpenOverOthers(GetPopUpTitleText(api), body);
}

void PanelMenuAllianceBase::OnAllianceYesNoPopup(API api, const std::string& body, std::function<void()> onYes)
{
    // Only joining and promoting count as positive; leaving, removing and the rest don't.
    const bool isGood = api == API::JoinRequest || api == API::PromoteMember;
    const auto own = [] { return MyClan() ? MyClan()->id : std::string(); };
    // `asked` is fixed when the question opens, while own() is evaluated again later. If the
    // player asks to leave and is removed meanwhile, "" no longer equals the old ID, and onYes
    // isn't called. Without an alliance both are "", so a question about joining works.
    const auto isTheSame = [own, asked = own()] { return own() == asked; };
    Popups::Ask<PanelPopupYesNo>(
        {}, While(isTheSame, IfYes(std::move(onYes))),
        PanelPopupYesNo::Question{.title = GetPopUpTitleText(api), .info = body, .positive = isGood});
}
