#include "backend/UserNames.h"

#include "engine/data/Text.h"

std::string UserNames::Filter(const std::string& name)
{
    std::u32string characters = Text::ToCharacters(name);
    std::erase_if(characters, [](char32_t it) { return it != U'_' && !Text::IsLetterOrDigit(it); });
    return Text::FromCharacters(characters);
}

bool UserNames::IsBotUserName(const std::string& name) { return Text::ToLower(name).starts_with("bot_"); }

bool UserNames::IsValid(const std::string& name)
{
    size_t length = Text::Length(name);
    return length >= shortest && length <= longest && Filter(name) == name && !IsBotUserName(name);
}
