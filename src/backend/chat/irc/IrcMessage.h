// One line of the chat protocol (RFC 1459), taken apart.
#pragma once

#include <string>
#include <vector>

namespace Palavrix {

struct IrcMessage
{
    std::string RawMessage;
    std::string Prefix;                  // who says it; empty: nobody is named
    std::string Command;                 // a word, or the three digits of a reply
    std::vector<std::string> Parameters; // the last one may have spaces

    explicit IrcMessage(std::string line);
    /// Empty where there is none.
    const std::string& operator[](size_t parameter) const;
};

}
