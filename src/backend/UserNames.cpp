#include "backend/UserNames.h"

#include "engine/data/Text.h"

std::string UserNames::Filter(const std::string& name)
{
    std::u32string characters = Text::ToCharacters(name);
    std::erase_if(characters, [](char32_t it) { return it != U'_' && !Text::IsLetterOrDigit(it); });
    return Text::FromCharacters(characters);
}

bool UserNames::IsBotUserName(const std::string& name) { return Text::ToLower(name).starts_with("bot_"); }

std::string UserNames::NameOfBot(const std::string& userName)
{
    static constexpr const char* names[] = {
        "Suplex Sal",  "Mat Attack", "Lariat Lena", "Kip Up Kate",   "Iron Nora",     "Two Count Ted", "Hold On Hana",
        "Bodyslam Bo", "Ropes Rita", "Bell Ringer", "Dropkick Dee",  "Slow Pin Sam",  "Big Oleg",      "Elbow Elsa",
        "Apron Arjun", "Tag Me Tia", "Turnbuckle",  "Overtime Otto", "Tap Out Tilda", "Corner Chidi"};
    const std::optional<int> number = Text::ToInt(std::string_view(userName).substr(userName.rfind('_') + 1));
    return number && *number >= 0 ? names[static_cast<size_t>(*number) % std::size(names)] : userName;
}

bool UserNames::IsValid(const std::string& name)
{
    size_t length = Text::Length(name);
    return length >= shortest && length <= longest && Filter(name) == name && !IsBotUserName(name);
}
