// What each device tells the other one about its fighter, so that both build the same fighter.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

class Fields;

namespace LocalMpProtocol {

/// A fighter as the owner's device describes it. For values of -1, which weren't sent, the receiver uses its own data.
struct FighterSpec
{
    int character = -1;
    int rarity = -1;
    int outfit = -1;
    int rank = -1;
    int level = -1;
    int overDriveLevel = 0;
    float rating = 0.0f;
    float ownedHealth = -1.0f; // full health at the fighter's rank and level; -1: the other device hasn't sent it
    float ownedDamage = -1.0f;
    int boostHpId = -1; // ids of the running boosts; 0: none
    int boostAtkId = -1;
    int boostXpId = -1;
    int boostClassId = -1;
    int boostSuperId = -1;
    std::string talents; // the talents, encoded by EncodeTalents

    FighterSpec CloneWithoutTalents() const;
    bool operator==(const FighterSpec&) const = default;
    void Describe(Fields& f);
};

struct TalentSpec
{
    int type = 0;
    std::vector<float> param;
    float duration = 0.0f; // how long the talent works, in seconds

    bool operator==(const TalentSpec&) const = default;
};

/// Writes talents as text. "12:150000,-20000:35;7:" is talent 12 with 1.5 and -0.2 for 3.5 seconds, and talent 7.
std::string EncodeTalents(std::span<const TalentSpec> talents);
/// Reads talents from such a text. Those that can't be read are left out, and counted in `skipped`.
std::vector<TalentSpec> DecodeTalents(std::string_view encoded, int* skipped = nullptr);

}
