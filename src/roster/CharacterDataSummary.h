// The data from which another device can create the same fighter. A plain value that can be copied.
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
    float m_statsMultiplier = 1.0f;      // factor for the fighter's numbers; it isn't sent to other devices
    float m_classBonusMultiplier = 0.0f; // bonus of a defender whose class suits the place in the team; 0: none
    int m_OverDriveLevel = 0;

    /// For data from another device: limits the fighter's rank, level and overdrive to what is possible, and computes
    /// the rating from them. It is 0 for a wrestler whom this game doesn't know.
    void ComputeWithinLimits();

    std::string Pack() const;
    void Load(const std::string& text);
    void Pack(PackedText& f);
};
