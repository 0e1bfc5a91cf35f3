/*
 * Builds deck paths from a common root, the text for male or female, and the ending that each
 * getter passes to DeckPath.
 */
#include "core/helpers/StringIdentifier.h"

static std::string DeckPath(bool isMale, const char* folder)
{
    // The endings start with a slash, since none is added between the parts.
    return "07_CardCollection/CharacterConfigs/" + StringIdentifier::GetMaleFemaleString(isMale) + folder;
}
std::string StringIdentifier::Get_Path_PlayerClassDeck(bool a_isMale) { return DeckPath(a_isMale, "/BasicDecks/"); }
std::string StringIdentifier::Get_Path_FightSpecificDeck(bool a_isMale)
{
    return DeckPath(a_isMale, "/FightSpecificDecks/");
}
std::string StringIdentifier::Get_Path_PlayerDeck(bool a_isMale) { return DeckPath(a_isMale, "/CharacterDecks/"); }
std::string StringIdentifier::Get_Path_SpecialDeck_Interior_Star5(bool a_isMale)
{
    return DeckPath(a_isMale, "/SpecialDecks/Deck_Ironcage_Interior_5Star");
}
