#include "backend/chat/irc/IrcUser.h"

#include "engine/data/Text.h"
#include "engine/data/Wildcards.h"

#include <algorithm>

namespace Palavrix {

IrcUser IrcUser::FromPrefix(const std::string& prefix)
{
    IrcUser user;
    const size_t at = std::min(prefix.find('@'), prefix.size()), mark = std::min(prefix.find('!'), at);
    user.Nick = prefix.substr(0, mark);
    if (mark < at) user.User = prefix.substr(mark + 1, at - mark - 1);
    if (at < prefix.size()) user.Hostname = prefix.substr(at + 1);
    return user;
}

bool IrcUser::Match(const std::string& mask) const
{
    return Text::Contains(mask, "!") && Text::Contains(mask, "@") &&
           Wildcards::Match(Text::ToLower(Hostmask()), Text::ToLower(mask.substr(0, mask.find('$'))));
}

std::vector<UserPool::User> UserPool::UsersIn(const std::string& channel) const
{
    std::vector<User> found;
    std::ranges::copy_if(m_users, std::back_inserter(found), [&](const User& user) { return user->IsIn(channel); });
    return found;
}

UserPool::User UserPool::Find(const std::string& nick) const
{
    const auto found =
        std::ranges::find(m_users, nick, [](const User& user) -> const std::string& { return user->Nick; });
    return found == m_users.end() ? nullptr : *found;
}

UserPool::User UserPool::GetOrAdd(const std::string& prefix)
{
    IrcUser told = IrcUser::FromPrefix(prefix);
    const User known = Find(told.Nick);
    // if there are too many users, the new record isn't stored
    if (!known && m_users.size() >= most) return std::make_shared<IrcUser>(std::move(told));
    if (!known) return m_users.emplace_back(std::make_shared<IrcUser>(std::move(told)));
    if (known->User.empty()) known->User = told.User;
    if (known->Hostname.empty()) known->Hostname = told.Hostname;
    return known;
}

void UserPool::Remove(const std::string& nick)
{
    std::erase_if(m_users, [&](const User& user) { return user->Nick == nick; });
}

}
