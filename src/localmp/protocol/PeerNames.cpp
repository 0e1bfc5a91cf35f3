#include "localmp/protocol/PeerNames.h"

#include "engine/data/Text.h"
#include "engine/ui/text/Markup.h"

constexpr size_t MostLetters = 64;

/// Or turns the direction of the text around it.
static bool IsControl(char32_t c)
{
    auto isWithin = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
    return c < 0x20 || isWithin(0x7F, 0x9F) || isWithin(0x2028, 0x202E) || isWithin(0x2066, 0x2069);
}

std::string PeerNames::Clean(std::string_view name)
{
    std::u32string letters = Text::ToCharacters(Markup::Strip(name));
    std::erase_if(letters, [](char32_t c) { return IsControl(c) || c == '['; });
    return Text::Trim(Text::FromCharacters(letters.substr(0, MostLetters)));
}

std::string PeerNames::CutTo(size_t bytes, std::string_view name)
{
    if (name.size() <= bytes) return std::string(name);
    auto continues = [&](size_t at) { return (static_cast<uint8_t>(name[at]) & 0xC0) == 0x80; };
    while (bytes > 0 && continues(bytes)) --bytes;
    return std::string(name.substr(0, bytes));
}

std::string PeerNames::Colored(const std::string& name) { return name.empty() ? name : "[E8C47A]" + name + "[-]"; }
