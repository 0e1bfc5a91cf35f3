// A player's entry in other players' lists. The local player's follows from their data; those of others come from the
// server.
#pragma once

#include <cstdint>
#include <string>

class PackedText;
enum class eShowType : int;

struct ProfileSelectData
{
    static constexpr int NUM_CHARACTERS_FOR_MEMBER_PRESTIGE = 5;

    int m_playerLevel = 0;
    int64_t m_goldCurrency = 0;
    int m_superstarCount = 0;    // number of characters that this player owns
    std::string m_bestCharacter; // the player's best character, for example "Titan^STAR_3"
    eShowType m_TeamSelectShowType = static_cast<eShowType>(-1);
    int64_t m_playerPrestige = 0; // average rating of the player's best characters
    int m_numCharactersUsedForPrestige = 0;
    int64_t m_sumCharacterRatingForPrestige = 0;

    /// Calculates the prestige from the local player's characters.
    void CalculatePlayerPrestige();
    std::string Pack() const;
    void Load(const std::string& dataString);
    void Pack(PackedText& f);
};
