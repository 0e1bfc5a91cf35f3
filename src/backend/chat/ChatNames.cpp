/*
 * Converts between a player's name and his nick in the chat, which may carry an alias number.
 * NickName takes off what IrcNickName and Alias have added.
 */
#include "backend/chat/ChatNames.h"

#include <string_view>

static constexpr std::string_view nickPreFix = "user-", nickPostFix = "-", nickAliasPostFix = "_alias_";

std::string ChatNames::NickName(const std::string& nick)
{
    if (!nick.starts_with(nickPreFix)) return {};
    std::string name = nick.substr(nickPreFix.size());
    const size_t end = name.find(nickPostFix);
    if (end == std::string::npos) return {};
    name.resize(end); // removes what older versions add after the name
    // The nick user-bob_alias_3- has become bob_alias_3 here and ends as bob, so the next alias
    // replaces the old one instead of being added to it.
    const size_t alias = name.rfind(nickAliasPostFix);
    return alias == std::string::npos || alias == 0 ? name : name.substr(0, alias);
}

std::string ChatNames::IrcNickName(const std::string& userName)
{
    return userName.empty() ? "" : std::string(nickPreFix) + userName + nickPostFix.data();
}

std::string ChatNames::Alias(const std::string& userName, int number)
{
    return IrcNickName(userName + nickAliasPostFix.data() + std::to_string(number));
}
