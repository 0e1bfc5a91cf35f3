#include "localmp/protocol/PeerNames.h"

#include "engine/data/OneLine.h"
#include "engine/data/Text.h"
#include "engine/ui/text/Markup.h"

constexpr size_t MostLetters = 64;

std::string PeerNames::Clean(std::string_view name)
{
    return OneLine(Text::Replace(Markup::Strip(name), "[", ""), MostLetters);
}

std::string PeerNames::CutTo(size_t bytes, std::string_view name)
{
    if (name.size() <= bytes) return std::string(name);
    auto continues = [&](size_t at) { return (static_cast<uint8_t>(name[at]) & 0xC0) == 0x80; };
    while (bytes > 0 && continues(bytes)) --bytes;
    return std::string(name.substr(0, bytes));
}

std::string PeerNames::Colored(const std::string& name) { return name.empty() ? name : "[E8C47A]" + name + "[-]"; }
