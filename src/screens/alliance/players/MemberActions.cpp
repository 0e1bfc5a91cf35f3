/*
 * Works out from the roles what the player may do with a member, and puts a question before each
 * action. The actions on members share Ask, which words the question and passes a copy of the
 * member to an AllianceManager method once the player agrees; leaving and dissolving word their
 * own. The actions don't consult With, so the choice of whom to offer them for lies with the
 * caller.
 */
#include "screens/alliance/players/MemberActions.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Texts.h"
#include "engine/ui/text/Markup.h"
#include "online/AsyncAlliance.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"

using Base = PanelMenuAllianceBase;
using API = AllianceManager::API;

MemberActions::Allowed MemberActions::With(const QV_User& user)
{
    const auto clan = Base::MyClan();
    // Null without an alliance, for the player's own entry and for anybody outside the alliance,
    // so all three cases end with nothing allowed.
    const auto member = clan && !Base::IsMe(user) ? clan->GetMember(user.userName) : nullptr;
    if (!member) return {};
    const bool isRookie = member->clanRole == ClanRole::rookie,
               isOrdinary = isRookie || member->clanRole == ClanRole::member;
    // For the owner, exactly one of promote and demote is true: a rookie or an ordinary member can
    // go up, a co-leader can only go down.
    if (Base::IsOwner()) return {.kick = true, .promote = isOrdinary, .demote = !isOrdinary, .transfer = true};
    // A co-leader can remove rookies and ordinary members but promote only rookies, and so can't
    // create another co-leader.
    if (Base::IsOwnerColeader()) return {.kick = isOrdinary, .promote = isRookie};
    return {};
}

std::string MemberActions::HelpOn(ClanRole role)
{
    // Rookies share the text of ordinary members, as does any role that isn't named here.
    return Texts::Get(role == ClanRole::owner       ? "k_ALLIANCE_HELP_MEMBERS_LEADER"
                      : role == ClanRole::co_leader ? "k_ALLIANCE_HELP_MEMBERS_CO_LEADER"
                                                    : "k_ALLIANCE_HELP_MEMBERS_MEMBER");
}

/// Returns a copy of the member, so that the action goes by the role that the player has seen, even if it changes
/// meanwhile.
static MemberActions::User CopyOf(const QV_User& user)
{
    // Looks the member up in the player's present alliance and falls back on the given user if
    // there is no alliance or no such member.
    const auto clan = Base::MyClan();
    const auto member = clan ? clan->GetMember(user.userName) : nullptr;
    return std::make_shared<QV_User>(member ? *member : user);
}

static void Ask(API api, const char* key, const MemberActions::User& member,
                void (AllianceManager::*act)(const MemberActions::User&), const std::string& role = "",
                const std::string& help = "")
{
    // The copy is made when the question opens, not when it is answered, so a change of role in
    // between doesn't alter what is sent.
    Base::OnAllianceYesNoPopup(api, Texts::Format(key, AllianceNames::NameOf(*member), role, help),
                               [member = CopyOf(*member), act] { (AllianceManager::Instance()->*act)(member); });
}

/// Removes the member, after a question. The question doesn't warn of lost points, since a member's points stay with
/// the alliance.
void MemberActions::Kick(const User& member)
{
    Ask(API::RemoveMember, "k_POP_ALLIANCE_AL_REMOVE_2", member, &AllianceManager::Kick);
}
void MemberActions::Promote(const User& member)
{
    // The question names the role to come: a rookie becomes a member, and anyone else a co-leader.
    const ClanRole next = CopyOf(*member)->clanRole == ClanRole::rookie ? ClanRole::member : ClanRole::co_leader;
    Ask(API::PromoteMember, "k_POP_ALLIANCE_AL_PROMOTE", member, &AllianceManager::Promote,
        AsyncAlliance::RoleText(next), HelpOn(next));
}
void MemberActions::Demote(const User& member)
{
    Ask(API::DemoteMember, "k_POP_ALLIANCE_AL_DEMOTE", member, &AllianceManager::Demote);
}
void MemberActions::Transfer(const User& member)
{
    Ask(API::TransferOwnership, "k_POP_ALLIANCE_AL_TRANSFER", member, &AllianceManager::TransferOwnership);
}

void MemberActions::Leave()
{
    // Does nothing without an alliance. The name is escaped so that characters in it aren't read
    // as markup by the popup.
    if (const auto clan = Base::MyClan())
        Base::OnAllianceYesNoPopup(
            API::LeaveClan, Texts::Format("k_POP_ALLIANCE_AL_LEAVE_2", Markup::Escape(ClanTitle::NameOf(clan->name))),
            [] { AllianceManager::Instance()->Leave(); });
}

void MemberActions::Dissolve()
{
    const auto clan = Base::MyClan();
    if (!clan) return;
    const std::string name = Markup::Escape(ClanTitle::NameOf(clan->name));
    // An alliance that can't be dissolved now gets a mere notice with an OK button, so no request
    // is made.
    if (!clan->CanBeDissolved())
        return Base::OnAllianceOkPopup(API::DeleteClan, Texts::Format("k_POP_ALLIANCE_AL_DELETE_2", name));
    Base::OnAllianceYesNoPopup(API::DeleteClan, Texts::Format("k_POP_ALLIANCE_AL_DELETE_3", name),
                               [] { AllianceManager::Instance()->Dissolve(); });
}
