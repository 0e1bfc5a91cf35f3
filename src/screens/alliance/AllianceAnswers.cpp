/*
 * Turns the outcome of an alliance action into a message. A success is looked up by its action and
 * a failure by the server's error code, and the resulting text goes to PanelMenuAllianceBase
 * together with the action. Some cases need more than the table: what somebody else has done to
 * the player has its own popup, and some errors depend on the action or on details that the server
 * sends along.
 */
#include "screens/alliance/AllianceAnswers.h"

#include "backend/clans/ClanTitle.h"
#include "backend/client/Reply.h"
#include "core/helpers/Utility.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/ui/text/Markup.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "ui/framework/popups/PanelPopupOk.h"

using API = AllianceManager::API;

void AllianceAnswers::ShowSuccess(const AllianceManager::Success& success)
{
    static const std::pair<API, const char*> texts[] = {{API::JoinRequest, "k_POP_ALLIANCE_AL_JOIN_SUC"},
                                                        {API::LeaveClan, "k_POP_ALLIANCE_AL_LEAVE_SUC"},
                                                        {API::Create, "k_POP_ALLIANCE_AL_CREATE_SUC"},
                                                        {API::RemoveMember, "k_POP_ALLIANCE_AL_REMOVE_OTHER"},
                                                        {API::DeleteClan, "k_POP_ALLIANCE_AL_DELETE_SUC"},
                                                        {API::TransferOwnership, "k_POP_ALLIANCE_AL_TRANSFER_SUC"},
                                                        {API::PromoteMember, "k_POP_ALLIANCE_AL_PROMOTE_SUC"},
                                                        {API::DemoteMember, "k_POP_ALLIANCE_AL_DEMOTE_SUC"},
                                                        {API::RespondJoins, "k_POP_ALLIANCE_AL_ACCEPT"},
                                                        {API::SendInvite, "k_ALLIANCE_INVITE_SENT_SUCCESS"},
                                                        {API::SendItem, "k_ALLIANCE_GIFT_SENT_SUCCESS"},
                                                        {API::Donate, "k_ALLIANCE_DONATE_SUCCESS"}};
    const auto* text = std::ranges::find(texts, success.api, &std::pair<API, const char*>::first);
    if (text == std::end(texts)) return; // no message for actions whose result the player sees on the screen
    // A name may contain characters that the labels would read as markup, such as a colour in
    // square brackets. Escaped, it is shown as it is written.
    const std::string about = Markup::Escape(ClanTitle::NameOf(success.about));
    // This text doesn't depend on the action, yet the action must be in the table above, or the
    // function has already returned.
    if (success.isMine) // somebody else has done it, so its usual title would sound like an order
        return PanelPopupOk::OpenOverOthers(Texts::Get("k_NAV_ALLIANCE"),
                                            Texts::Format("k_POP_ALLIANCE_AL_REMOVE_YOU", about));
    // A refusal can share its action with an acceptance, so the flag has to decide. RespondJoins
    // alone would lead to the text for accepting.
    const char* key = success.isRejected ? "k_POP_ALLIANCE_AL_REJECT" : text->second;
    PanelMenuAllianceBase::OnAllianceOkPopup(success.api, Texts::Format(key, about));
}

/// Returns the key of the text that says what is wrong with a form's field. The servers name the field.
static const char* KeyOfField(const std::string& field)
{
    // Any field other than the name and the description gets the text about the tag, an unknown
    // field included.
    return field == "name"          ? "k_POP_ALLIANCE_AL_ERROR_NAME_IN"
           : field == "description" ? "k_POP_ALLIANCE_AL_ERROR_DESC_IN"
                                    : "k_POP_ALLIANCE_AL_ERROR_TAG_IN";
}

void AllianceAnswers::ShowSuccess(const AllianceManager::Failure& failure)
{
    // Failures flagged as told get no popup here, so the player doesn't read about the same error
    // twice.
    if (failure.isTold) return;
    // A code must match in full. A code without a row isn't dropped, but gets one of the more
    // general texts below.
    static const std::pair<std::string_view, const char*> texts[] = {
        {"NO_ANSWER", "k_ALLIANCE_NO_ANSWER"},
        {"E_GROUP_NAME_EXISTS", "k_POP_ALLIANCE_AL_ERROR_NAME"},
        {"E_GROUP_NOT_FOUND", "k_ALLIANCE_INFO_DELETED"},
        {"E_GROUP_CLAN_MEMBERSHIP_INVALID", "k_POP_ALLIANCE_AL_ERROR_INV"},
        {"E_GROUP_CLAN_MEMBERSHIP_REQUEST_PENDING", "k_POP_ALLIANCE_AL_ERROR_JOIN"},
        {"E_GROUP_MEMBERSHIP_FULL", "k_POP_ALLIANCE_AL_ERROR_FULL"},
        {"E_GROUP_CLAN_INVITE_EXPIRED", "k_ALLIANCE_INVITE_EXPIRED"},
        {"E_GIFT_REQUEST_EXPIRED", "k_POP_ALLIANCE_AL_ERROR_REQUEST_EXPIRED"},
        {"E_GIFT_QUOTA_EXCEEDED", "k_ALLIANCE_GIFT_LIMIT_EXCEED"},
        {"E_PROFILE_LOCKED", "k_PLAYER_PROFILE_LOCKED_ERROR"},
        {"E_EXPIRED", "k_POP_ALLIANCE_AL_FAILED"}, // the player who asked to join is in another alliance by now
        {"E_MEMBER_CHANGED", "k_ALLIANCE_MEMBER_CHANGED"},
        {"E_TOO_MANY_MEMBERS", "k_ALLIANCE_AL_DISSOLVE_INVALID_ERROR"},
        {"E_TREASURY_FULL", "k_ALLIANCE_TREASURY_FULL"},
        {"E_STILL_ASKED", "k_PAID_LATER"},
        {"E_INVITE_LIMIT", "k_ALLIANCE_INVITE_MAX_LIMIT"},
        {"E_INVITE_EXISTS", "k_ALLIANCE_INVITE_EXIST_ERROR"}};
    const auto* text = std::ranges::find(texts, failure.message, &std::pair<std::string_view, const char*>::first);
    // An unknown code still leads to a message. For SendInvite it is the text for failed
    // invitations, for Donate the general server error.
    const char* key = text != std::end(texts)          ? text->second
                      : failure.api == API::SendItem   ? "k_ALLIANCE_GIFT_SENT_FAILURE"
                      : failure.api == API::SendInvite ? "k_ALLIANCE_INVITE_SENT_FAILED"
                                                       : "k_ALLIANCE_SERVER_ERROR";
    // This code has no row in the table, because its text depends on the field named in "attr":
    // for "name" it is k_POP_ALLIANCE_AL_ERROR_NAME_IN.
    if (failure.message == "E_GROUP_ATTR_VALIDATION_FAILED") key = KeyOfField(failure.extra["attr"].Text());
    // The same code means something else for a promotion, which adds nobody to the alliance. The
    // check has to follow the lookup, since it replaces the key found there.
    if (failure.message == "E_GROUP_MEMBERSHIP_FULL" && failure.api == API::PromoteMember)
        key = "k_POP_ALLIANCE_AL_ERROR_PROMOTE";
    // A remaining time that can't be read as a number counts as 0, and the message then stays
    // without a time.
    const int64_t wait = Text::ToInt64(Reply::Text(failure.extra["remaining_time"])).value_or(0);
    // Only a positive wait is added, below a blank line. The code in brackets starts a colour and
    // [-] ends it.
    const std::string until = wait > 0 ? "\n\n[F5D67A]" + Utility::GetTimeString(wait) + "[-]" : "";
    PanelMenuAllianceBase::OnAllianceOkPopup(failure.api, Texts::Get(key) + until);
}
