// Texts about wrestlers for the reports. A row of the catalogue includes one by its name, such as "who:info".
#include "engine/data/Text.h"
#include "game/reports/fields/CharacterFields.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/ReportCatalogue.h"

#include <fmt/format.h>

std::string QVA::GetCharShowTypeInfo(const CharacterDetails& character, const char* between)
{
    std::vector<std::string> shows;
    for (const eShowType show : character.m_ShowList) shows.push_back(EnumText(show));
    return Text::Join(shows, between);
}

// Gives name, rarity, rating, rank and level, such as "TITAN|STAR_4|62.5|3|20". GetCharacterInfo1
// puts its own parts behind this text, so a part added here shifts those as well.
std::string QVA::GetCharacterInfo(const CharacterDetails& character)
{
    return fmt::format("{}|{}|{}|{}|{}", EnumText(character.m_eNames), EnumText(character.m_characterRarity),
                       Text::Exact(character.m_CharRating), character.m_currentRank, character.m_currentLevel);
}

std::string QVA::GetCharacterInfo1(const CharacterDetails* character)
{
    if (!character) return {};
    return fmt::format("{}|{}|{}|{}", GetCharacterInfo(*character), character->m_IsMale ? "Male" : "Female",
                       EnumText(character->m_characterColors), GetCharShowTypeInfo(*character));
}

// The numbered placeholders write the rarity twice, so four arguments give five parts:
// "TITAN|STAR_4|3|STAR_4|Male".
std::string QVA::GetCharacterInfo2(const CharacterDetails* character)
{
    if (!character) return {};
    return fmt::format("{0}|{1}|{2}|{1}|{3}", EnumText(character->m_eNames), EnumText(character->m_characterRarity),
                       character->m_currentRank, character->m_IsMale ? "Male" : "Female");
}

// Differs from GetCharacterInfo1 in having no rank or level, in writing the sex in capitals and in
// ending with the overdrive level, so the two can't stand in for each other.
std::string QVA::GetCharInfoString(const CharacterDetails* character)
{
    if (!character) return {};
    return fmt::format("{}|{}|{}|{}|{}|{}|{}", EnumText(character->m_eNames), EnumText(character->m_characterRarity),
                       Text::Exact(character->m_CharRating), character->m_IsMale ? "MALE" : "FEMALE",
                       EnumText(character->m_characterColors), GetCharShowTypeInfo(*character),
                       character->m_OverDriveLevel);
}

std::string QVA::GetCharactersInfo(const std::vector<const CharacterDetails*>& team, bool replaceRatingWithRarity)
{
    std::vector<std::string> texts;
    for (const CharacterDetails* one : team) {
        // The first null ends the team: of {A, null, B} only A is reported.
        if (!one) break;
        const std::string worth =
            replaceRatingWithRarity ? EnumText(one->m_characterRarity) : Text::Exact(one->m_CharRating);
        texts.push_back(fmt::format("{}|{}|{}|{}", EnumText(one->m_eNames), worth, one->m_currentRank,
                                    Text::Exact(one->m_CurrentHealth)));
    }
    return Text::Join(texts, "||");
}

// Splits the list into groups of five and returns the group with the given index, counted from 0:
// index 1 covers positions 5 to 9.
std::string QVA::GetCharacterGroup(const std::vector<eCharacterNames>& characters, int index)
{
    constexpr size_t slots = 5;
    const size_t first = static_cast<size_t>(index) * slots;
    // An index of -1 becomes a huge number in the cast above, so it ends here too, like a group
    // past the end.
    if (first >= characters.size()) return {};
    // All five texts exist from the start, so a short group keeps its bars. With seven wrestlers,
    // index 1 and the last two numbered 31 and 32, the result is "31|32|||".
    std::vector<std::string> texts(slots);
    for (size_t i = 0; i < slots && first + i < characters.size(); ++i)
        texts[i] = std::to_string(static_cast<int>(characters[first + i]));
    return Text::Join(texts, "|");
}

// A show type without a case of its own gives the text "NULL", not an empty one.
std::string QVA::GetShowTypeString(eShowType type)
{
    switch (type) {
    case eShowType::TORVEL:
        return "TV";
    case eShowType::SKELDA:
        return "SK";
    case eShowType::ZOMBIE:
        return "ZO";
    case eShowType::HALL_OF_FAME:
        return "HOF";
    default:
        return "NULL";
    }
}

void CharacterReports()
{
    using namespace Reports;
    AddWriter<CharacterDetails>("info", QVA::GetCharacterInfo);
    // GetCharacterInfo1 takes a pointer but a writer gets a reference, hence the lambda. The null
    // check is for the function's other callers.
    AddWriter<CharacterDetails>("info1", [](const CharacterDetails& who) { return QVA::GetCharacterInfo1(&who); });
}
