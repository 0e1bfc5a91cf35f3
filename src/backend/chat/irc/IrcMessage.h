// One line of the chat protocol (RFC 1459), split into its parts.
#pragma once

#include <string>
#include <vector>

namespace Palavrix {

struct IrcMessage
{
    std::string RawMessage;
    std::string Prefix;                  // the sender; may be empty
    std::string Command;                 // a word, or the three digits of a reply
    std::vector<std::string> Parameters; // the line's parameters; only the last one may contain spaces

    explicit IrcMessage(std::string line);
    /// Returns a parameter; empty if there is no such one.
    const std::string& operator[](size_t parameter) const;
};

}
