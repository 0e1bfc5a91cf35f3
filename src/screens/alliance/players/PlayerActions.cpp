/*
 * Gathers the buttons that fit another player and hands them to PanelPlayerBubble. The choice
 * depends on whether that player is in the same alliance, on the state of the account, on the
 * player's own role and on whether chats and gifts are possible now. A leader who taps a player of
 * another alliance can get the buttons for alliance, invitation and profile, while a fellow member
 * can get gift and profile.
 */
#include "screens/alliance/players/PlayerActions.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/alliance/players/MemberActions.h"
#include "screens/alliance/players/PanelPlayerBubble.h"
#include "screens/alliance/popups/PanelPopupAllianceClanInfo.h"
#include "screens/alliance/treasury/PanelPopupAllianceDonateSelect.h"
#include "screens/chat/PanelPopupAlliancePrivateChat.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "ui/framework/popups/Popups.h"

using Base = PanelMenuAllianceBase;

/// Whether the player has a higher role than that member of the alliance.
static bool Outranks(const QV_User& user) { return Base::Player()->clanRole < user.clanRole; }

void PlayerActions::Offer(SceneObject& row, const std::shared_ptr<const QV_User>& user)
{
    if (Base::IsMe(*user)) {
        Popups::Open<PanelPopupPlayerProfile>();
        return;
    }
    const auto clan = Base::MyClan();
    const bool isMember = clan && clan->HasMember(user->userName), isFree = !user->IsAbandoned();
    // An abandoned account (`isFree` is false) can only be removed from the alliance.
    if (!isFree && !(isMember && Outranks(*user))) return;
    // Buttons appear in the order in which they are added here. Each action holds its own copy of
    // the shared pointer or of a string, so it doesn't depend on the row still showing the same
    // user.
    PanelPlayerBubble::Buttons buttons;
    // Needs no check of the role here, since the return above lets an abandoned account through
    // only if it is a member whom the player outranks.
    if (!isFree) buttons.push_back({Texts::Get("k_PLAYER_BUBBLE_BUTTON_KICK"), [user] { MemberActions::Kick(user); }});
    // Left out for players without an alliance, and while an alliance's popup is open, whose own
    // member rows also lead here.
    if (isFree && !isMember && !user->clanId.empty() &&
        !PopupManager::GetInstance()->GetPopupActive<PanelPopupAllianceClanInfo>())
        buttons.push_back({Texts::Get("k_PLAYER_BUBBLE_BUTTON_ALLIANCE"),
                           [id = user->clanId] { PanelPopupAllianceClanInfo::OpenForAlliance(id); }});
    // An invitation is offered even if the player already belongs to another alliance; only
    // membership in this one rules it out. It also takes a leading role and the setting that
    // enables invitations.
    if (isFree && !isMember && Base::IsOwnerColeader() && GameVariables::Instance().m_allianceData.EnableInvites)
        buttons.push_back(
            {Texts::Get("k_PLAYER_BUBBLE_BUTTON_INVITE"), [user] { AllianceManager::Instance()->Invite(user); }});
    if (isFree && isMember && PanelPopupAllianceDonateSelect::CanSend())
        buttons.push_back({Texts::Get("k_PLAYER_BUBBLE_BUTTON_GIFT"),
                           [user] { Popups::Open<PanelPopupAllianceDonateSelect>(user); }});
    if (isFree)
        buttons.push_back({Texts::Get("k_PLAYER_BUBBLE_BUTTON_PROFILE"),
                           [user] { Popups::Open<PanelPopupPlayerProfile>(user->userName); }});
    if (isFree && PrivateChats::CanTalk())
        buttons.push_back(
            {Texts::Get("k_PLAYER_BUBBLE_BUTTON_CHAT"), [user] { Popups::Open<PanelPopupAlliancePrivateChat>(user); }});
    if (PrivateChats::CanTalk())
        buttons.push_back({Texts::Get(PrivateChats::IsBlocked(*user) ? "k_UNBLOCK_CHAT" : "k_BLOCK_CHAT"),
                           [user] { PrivateChats::ToggleBlocked(user); }});
    if (!buttons.empty()) PanelPlayerBubble::ShowPlayerBubble(row, std::move(buttons));
}
