/*
 * Turns chat messages into lines for a list. A stored message first gets its sender looked up
 * under their present name, then goes through the same Of() as a message whose sender is already
 * known. Whether the sender is online isn't stored but asked anew each time.
 */
#include "screens/chat/TalkLine.h"

#include "backend/QV_User.h"
#include "backend/chat/QV_ChatMessage.h"
#include "backend/clans/QV_Clan.h"
#include "online/AsyncAlliance.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/chat/PrivateChats.h"
#include "screens/chat/WhoIsThere.h"

TalkLine TalkLine::Of(const QV_User& user, std::string text, int64_t time)
{
    return {.userName = user.userName,
            .name = AllianceNames::NameOf(user),
            .role = user.clanRole == ClanRole::none ? "" : AsyncAlliance::RoleText(user.clanRole),
            .roleColor = AllianceNames::ColorOf(user.clanRole),
            .text = std::move(text),
            .time = time,
            .isMine = PanelMenuAllianceBase::IsMe(user)};
}

TalkLine TalkLine::Of(const QV_ChatMessage& message)
{
    const auto clan = PanelMenuAllianceBase::MyClan();
    // A copy, since the user found is shared and const, and the role may be cleared for this line
    // alone.
    QV_User user = *PrivateChats::FindUser(message.fromName, message.displayName);
    // the sender's role is only shown if they are in the player's alliance
    if (!clan || !clan->HasMember(user.userName)) user.clanRole = ClanRole::none;
    return Of(user, message.message, message.timeStampSec);
}

bool TalkLine::IsOnline() const { return isMine || WhoIsThere::IsOnline(userName); }
