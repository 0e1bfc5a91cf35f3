#include "backend/chat/irc/IrcMessage.h"

#include <algorithm>
#include <string_view>

namespace Palavrix {

/// Removes the first word with the space after it, and returns the word.
static std::string ReadWord(std::string_view& rest)
{
    const size_t end = std::min(rest.find(' '), rest.size());
    std::string word(rest.substr(0, end));
    rest.remove_prefix(std::min(end + 1, rest.size()));
    return word;
}

IrcMessage::IrcMessage(std::string line) : RawMessage(std::move(line))
{
    std::string_view rest = RawMessage;
    if (rest.starts_with(':')) Prefix = ReadWord(rest).substr(1);
    Command = ReadWord(rest);
    while (!rest.empty() && !rest.starts_with(':')) Parameters.push_back(ReadWord(rest));
    if (rest.starts_with(':')) Parameters.emplace_back(rest.substr(1));
}

const std::string& IrcMessage::operator[](size_t parameter) const
{
    static const std::string none;
    return parameter < Parameters.size() ? Parameters[parameter] : none;
}

}
