// A player's public profile: successes, alliance and best characters. The local player's profile is computed from their
// data; those of others come from the server.
#pragma once

#include "items/kinds/eTitle.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class COwnedCharacter;
class PackedText;
class Title;

enum class eSubscriptionVipPassType : int;

class PlayerProfileData
{
public:
    static constexpr int NUM_TOP_CHARACTERS = 6;
    using OwnedCharacters = std::vector<std::shared_ptr<COwnedCharacter>>;

    /// Returns the local player's current profile, including what only the servers know.
    static PlayerProfileData Mine();
    void UpdateMyProfileData();
    /// Returns the number of fights won on tours. The story installs this function.
    static inline int (*GetExtendedStoryFightsWon)() = nullptr;
    /// Reads a profile. If the text has too few fields, nothing changes.
    void Load(const std::string& text);
    std::string Pack() const;
    void Pack(PackedText& f);
    /// Returns `count` wrestlers, the best first; null for places that can't be filled.
    OwnedCharacters GetTopCharacters(int count) const;

    // --- Shown beside the player's name, if it hasn't expired and this version knows it

    bool IsSeasonPassValid(int64_t now) const { return now < SeasonPassEndTime; }
    eSubscriptionVipPassType GetValidVipPass(int64_t now) const
    {
        return static_cast<eSubscriptionVipPassType>(now < VipPassExpireTime ? VipPassType : 0);
    }
    // the title, an honour that is shown below the player's name; null if there is none
    const Title* GetActiveTitle() const;
    std::vector<const Title*> GetAllTitles() const;

    int64_t TotalVersusFightsWon = 0;
    int64_t TotalVersus1V1FightsWon = 0;
    int64_t HighestVersusWinStreak = 0;
    int64_t TotalExtendedStoryFightsCompleted = 0;
    int PlayerLevel = 0;
    OwnedCharacters TopCharacters;
    int TotalNumberOfHeroes = 0;
    int64_t TotalBaseHeroRating = 0;

    // For the local player, the following values come from the server's profile.
    std::string PlayerRoleInAlliance;
    std::string AllianceName;
    std::string AllianceTag;
    std::string AllianceIcon;
    int64_t AllianceRating = 0;
    int64_t AllianceGiftsGiven = 0;
    // The player's contributions to their alliance.
    int64_t AllianceNormalEventsComplete = 0;
    // number of sets of alliance events in which the player's alliance has completed a whole map
    int64_t AllianceBGEventsComplete = 0;
    int64_t AllianceLoyaltyEarned = 0;
    int64_t AllianceLoyaltyEarnedForAlliance = 0;

    int64_t SeasonPassEndTime = 0; // when the season pass ends, in seconds since 1970, like other times here
    eTitle ActiveSelectedTitle = eTitle::NONE;
    std::string TotalNoOfTitlesOwned; // which titles the player owns: their numbers in eTitle, separated by "~"
    int VipPassType = 0;
    int64_t VipPassExpireTime = 0;
    std::string CustomProfileIcon;

private:
    bool LoadTopCharacters(const std::string& text);
    std::string PackTopCharacters() const;
};
