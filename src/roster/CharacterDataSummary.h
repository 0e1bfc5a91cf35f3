// One fighter as other devices need him to make the same one: a value.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"

#include <string>

class CharacterDetails;
class PackedText;

struct CharacterDataSummary
{
    CharacterDataSummary() = default;
    explicit CharacterDataSummary(const CharacterDetails& character);

    eCharacterNames m_eName{};
    eRarity m_eRarityType = eRarity::STAR_1;
    int m_rank = 0;
    int m_level = 0;
    float m_rating = 0.0f;
    float m_statsMultiplier = 1.0f;      // isn't sent
    float m_classBonusMultiplier = 0.0f; // of his place in the team
    int m_OverDriveLevel = 0;

    /// Another device has sent it: he stands no higher than anybody can, and has the rating that goes with that.
    void Reckon();

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};
