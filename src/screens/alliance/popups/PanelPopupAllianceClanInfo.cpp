/*
 * Fetches an alliance from the servers, shows it in a popup and lets the player join, leave or
 * dissolve it. OpenForAlliance asks for the data and opens the popup, or explains why it can't.
 * ShowPopup stores the alliance and the invitation's id, on which the rest relies:
 * UpdateJoinRequest picks the buttons from them, and Obstacle finds what stands in the way when
 * the player presses to join. Changes of the join state refresh the buttons, and joining or
 * leaving an alliance closes the popup.
 */
#include "screens/alliance/popups/PanelPopupAllianceClanInfo.h"

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/text/Markup.h"
#include "game/GameManager.h"
#include "online/Question.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/alliance/SeasonPlace.h"
#include "screens/alliance/players/MemberActions.h"
#include "screens/alliance/players/PanelMenuAllianceMemberObject.h"
#include "services/analytics/Reports.h"
#include "social/alliance/InviteMessages.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelPopupAllianceClanInfo);

using Backend = QV_AsyncMultiplayer;
using API = AllianceManager::API;

void PanelPopupAllianceClanInfo::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelType, labelMembers, labelDesc, labelLeader, labelDateCreated, labelSeasonRank,
            textureIcon, textureCountry, scrollMembers, gridMembers, buttonJoin, buttonLeave, buttonDissolve, labelJoin,
            &PanelPopupAllianceClanInfo::OnButton_Join, &PanelPopupAllianceClanInfo::OnButton_Leave,
            &PanelPopupAllianceClanInfo::OnButton_Dissolve);
    SKIPPED(f, _clan, _inviteID);
}

/// Deletes the invitations of an alliance that no longer exists.
static void ForgetInvites(const std::string& clanId)
{
    // Invitations are kept in two places, the player's data and the messages, and both must be
    // cleared. Without player data only the messages are.
    if (QV_Player* player = PanelMenuAllianceBase::Player()) player->clanInvites.RemoveClanInvites(clanId);
    InviteMessages::RemoveMessagesFrom(clanId);
}

void PanelPopupAllianceClanInfo::OpenForAlliance(const std::string& clanId, const std::string& inviteID)
{
    // Shared by the two handlers below, which run after this function may have returned. The
    // failure handler notes the reason here, because the handler of the answer is given only the
    // alliance.
    const auto isGone = std::make_shared<bool>(false);
    const auto ask = [clanId, isGone](Backend& backend, Question::Tag tag) {
        const auto hear = [isGone](int, const std::string& why) { *isGone = why == "E_GROUP_NOT_FOUND"; };
        backend.clans.GetClanInfo(clanId, true, tag.When(Backend::OnClanInfoFailureEvent, hear));
    };
    Question::Ask(Backend::OnClanInfoSuccessEvent, ask, [clanId, inviteID, isGone](const Clan* clan) {
        // Both the pointer and what it points to may be empty, and an alliance that did arrive may
        // still be marked as deleted.
        const bool isThere = clan && *clan && !(*clan)->IsDeleted;
        if (isThere) return void(Popups::Open<PanelPopupAllianceClanInfo>(*clan, inviteID));
        // Dissolved means that the servers don't know the group or that they sent it marked as
        // deleted. Any other failure, such as a lost connection, keeps the invitations and shows
        // the general error.
        const bool isDissolved = *isGone || (clan && *clan);
        if (isDissolved) ForgetInvites(clanId);
        PanelMenuAllianceBase::OnAllianceOkPopup(
            API::ClanInfo, Texts::Get(isDissolved ? "k_ALLIANCE_INFO_DELETED" : "k_ALLIANCE_DATA_ERROR"));
    });
}

// The alliance and the invitation's id must be stored before UpdateJoinRequest, which reads both.
void PanelPopupAllianceClanInfo::ShowPopup(const Clan& clan, const std::string& inviteID)
{
    _clan = clan;
    // without an invitation's id, an open invitation from this alliance is used, even if the player has found the
    // alliance by searching
    _inviteID = inviteID.empty() ? InviteMessages::OpenFrom(clan->id) : inviteID;
    Reports::Record("Alliance_Info_Search", {{"clan", *clan}});
    // The title holds a name that players chose, so it is shown as written instead of being read
    // as markup.
    labelTitle->SetMarkup(false);
    labelTitle->SetText(AllianceNames::TagAndName(*clan));
    textureIcon->SetTexture(AlliancePictures::CrestOf(*clan));
    textureCountry->SetTexture(AlliancePictures::Flag(clan->country));
    labelType->SetText(AllianceNames::PrivacyText(clan->privacy));
    labelMembers->SetText(Text::Format("{0}/{1}", clan->memberCount, clan->memberMax));
    labelDesc->SetText(AllianceNames::DescriptionOf(*clan));
    // If the owner is unknown, the text is shown with an empty name.
    labelLeader->SetText(Texts::Format("k_ALLIANCE_LEADER", clan->owner ? AllianceNames::NameOf(*clan->owner) : ""));
    labelDateCreated->SetText(AllianceNames::FoundedText(*clan));
    SeasonPlace::Show(labelSeasonRank, *clan);
    PanelMenuAllianceMemberObject::Fill(*gridMembers, *clan);
    scrollMembers->ResetPosition();
    UpdateJoinRequest();
    // The event's value is ignored, since the buttons are worked out anew from the present state.
    untilDestroyed.Add(AllianceManager::OnUpdateJoinStateEvent, this, [this](bool) { UpdateJoinRequest(); });
    // Takes any arguments, so that one lambda fits both events below.
    const auto close = [this](const auto&...) { ClosePopup(true); };
    untilDestroyed.Add(AllianceManager::OnJoinedClan, this, close);
    untilDestroyed.Add(AllianceManager::OnAllianceLeave, this, close);
}

// --- Joining it

/// Whether the player's request to join is still unanswered.
static bool IsPending(const QV_Clan& clan)
{
    const AllianceManager* manager = AllianceManager::Instance();
    // An open alliance is joined without a request, so nothing can be pending there. Elsewhere a
    // request counts only while it is valid and hasn't expired.
    return clan.privacy != ClanPrivacy::open && manager && manager->lists.GetJoinRequestValid(clan.id) &&
           !manager->lists.GetJoinRequestExpired(clan.id);
}

void PanelPopupAllianceClanInfo::UpdateJoinRequest()
{
    constexpr float dimmed = 0.5f;
    const bool isOpen = _clan->privacy == ClanPrivacy::open, isPending = IsPending(*_clan);
    const bool isMine = PanelMenuAllianceBase::IsMyClan(_clan), isOwner = PanelMenuAllianceBase::IsOwner();
    // Leaving and dissolving exclude each other: in the player's own alliance, the owner sees only
    // the latter and everyone else only the former.
    buttonLeave->SetActive(isMine && !isOwner);
    buttonDissolve->SetActive(isMine && isOwner);
    // Where IsToLast holds, the button needs an invitation to appear; a press then explains
    // through ObstacleOfMember what has to be done first.
    buttonJoin->SetActive(!isMine && (!PanelMenuAllianceBase::IsToLast() || !_inviteID.empty()));
    // An invitation goes before everything else, so even an open alliance offers to accept it. The
    // pending text can appear only for alliances that aren't open.
    labelJoin->SetText(Texts::Get(!_inviteID.empty() ? "k_ALLIANCE_INVITE_ACCEPT"
                                  : isOpen           ? "k_ALLIANCE_BUTTON_JOIN"
                                  : isPending        ? "k_ALLIANCE_BUTTON_REQUEST_PENDING"
                                                     : "k_ALLIANCE_BUTTON_REQUEST"));
    // A duration of 0 applies the change at once. Only the look changes: a press on the dimmed
    // button still gets an answer from Obstacle.
    TweenAlpha::Begin(*buttonJoin, 0.0f, isPending && _inviteID.empty() ? dimmed : 1.0f);
}

/// Returns what a member of another alliance must do before joining this one: leave the present alliance, hand it over
/// or dissolve it.
std::string PanelPopupAllianceClanInfo::ObstacleOfMember() const
{
    // The player must be in an alliance here, which is why Obstacle calls this only if IsToLast
    // holds. An owner with 5 members is told to hand the alliance over, an owner who is alone to
    // dissolve it.
    const Clan own = PanelMenuAllianceBase::MyClan();
    const char* key = !PanelMenuAllianceBase::IsOwner() ? "k_ALLIANCE_INVITE_LEAVE_WARNING"
                      : own->memberCount > 1            ? "k_ALLIANCE_INVITE_TRANSFER_WARNING"
                                                        : "k_ALLIANCE_INVITE_DISSOLVE_WARNING";
    return Texts::Format(key, Markup::Escape(ClanTitle::NameOf(own->name)));
}

// Returns the first reason against joining, or an empty text if there is none. The order of the
// checks decides which reason the player sees when several apply.
std::string PanelPopupAllianceClanInfo::Obstacle() const
{
    const QV_Player* player = PanelMenuAllianceBase::Player();
    if (!player) return Texts::Get("k_ALLIANCE_SERVER_ERROR");
    const std::string& key = QV_ClansLeft::KeyOf(_clan->id, _clan->name);
    const int64_t away = GameManager::TimeInSeconds() - player->clansLeftData.ClanLeftTimestamp(key);
    // Seconds still to wait before returning to an alliance that was left. If the rule is 86400
    // and the player left 3600 seconds ago, 82800 remain; zero or less means that the wait is
    // over.
    const int64_t left = PanelMenuAllianceBase::Rules().join_restriction_old_clan_sec - away;
    // An invitation lifts the wait, but not the checks that follow: a full alliance stays closed
    // to invited players too.
    if (left > 0 && _inviteID.empty()) return Texts::Format("k_POP_JOIN_LEFT_CLAN_DESC", Utility::GetTimeString(left));
    if (_clan->IsFull()) return Texts::Get("k_POP_ALLIANCE_AL_ERROR_FULL");
    if (PanelMenuAllianceBase::IsToLast()) return ObstacleOfMember();
    // Without an invitation only an unanswered request is left to check, so this line settles the
    // matter.
    if (_inviteID.empty()) return IsPending(*_clan) ? Texts::Get("k_POP_ALLIANCE_AL_ERROR_JOIN") : "";
    const QV_ClanInvite* invite = player->clanInvites.GetInvite(_inviteID);
    // An invitation that is no longer in the player's data is treated like one that has run out.
    return invite && invite->IsValid() ? "" : Texts::Get("k_ALLIANCE_INVITE_EXPIRED");
}

void PanelPopupAllianceClanInfo::OnButton_Join()
{
    // Checked at the press, not when the popup opens, since time passes and the state can change
    // while it is shown.
    if (const std::string obstacle = Obstacle(); !obstacle.empty())
        return PanelMenuAllianceBase::OnAllianceOkPopup(API::JoinRequest, obstacle);
    // The action gets copies of the alliance and the invitation's id, so it doesn't need this
    // popup when the answer comes.
    PanelMenuAllianceBase::OnAllianceYesNoPopup(
        API::JoinRequest, Texts::Format("k_POP_ALLIANCE_AL_JOIN_1", Markup::Escape(ClanTitle::NameOf(_clan->name))),
        [clan = _clan, invite = _inviteID] { AllianceManager::Instance()->Join(clan, invite); });
}

// MemberActions works on the player's own alliance and not on the one shown. They are the same
// here, because UpdateJoinRequest shows these two buttons only for the player's alliance.
void PanelPopupAllianceClanInfo::OnButton_Leave() { MemberActions::Leave(); }
void PanelPopupAllianceClanInfo::OnButton_Dissolve() { MemberActions::Dissolve(); }
