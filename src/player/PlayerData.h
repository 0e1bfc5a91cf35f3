// The player on this device: identity, possessions and progress. The game manager owns it; the save keeps it.
#pragma once

#include "core/data/PackedRecord.h"
#include "engine/base/Connections.h"
#include "engine/base/OrderedMap.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTitle.h"
#include "player/OwnedTeamManagers.h"
#include "player/PlayerModeEnergy.h"
#include "player/PlayerWallet.h"
#include "player/ShardCompletionManager.h"
#include "player/SpecialCurrencyManager.h"
#include "player/XpLevels.h"
#include "player/profile/ProfileSelectData.h"
#include "roster/teams/SquadInfo.h"
#include "roster/teams/TeamOwner.h"

#include <memory>

class BeltBonusList;
class COwnedCharacter;
class CharacterDetails;
class PackedText;
class PlayerInventory;
class VipPassManager;
class TeamSystem;
enum class eCharacterColors : int;
enum class eShowType : int;

class PlayerData : public TeamOwner, public PackedRecord
{
public:
    using OwnedCharacter = std::shared_ptr<COwnedCharacter>;
    using OwnedCharacters = std::vector<OwnedCharacter>;

    PlayerData();
    ~PlayerData() override;

    /// Returns the running game's player; without a game, a new one who isn't saved.
    static PlayerData& Current();
    /// Whether there is a player; false without a game.
    static bool Exists();
    static int Level();
    /// Whether the player has subscribed to the season pass; the pass of a single season doesn't count.
    static bool HasSeasonPass();

    /// Calculates everything that follows from the saved data. Called once the save is loaded.
    void Initialiaze();
    void Clear();

    // --- The player's characters, in the order in which the player got them

    /// Returns the key of the character with this name and these stars.
    static std::string KeyOf(eCharacterNames name, eRarity rarity);
    // Returns the player's character with this name and these stars; null if the player doesn't own it.
    OwnedCharacter GetOwnedCharacter(eCharacterNames name, eRarity rarity) const;
    CharacterDetails* GetOwnedCharacterDetails(eCharacterNames name, eRarity rarity) const;
    bool IsCharacterOwned(eCharacterNames name, eRarity rarity) const; // for tests
    int ReturnCharacterCount(eCharacterNames name, eRarity rarity) const;

    /// Gives the player `qty` copies. Returns false if there is no such character.
    bool AddedCharactersToOwnedList(eCharacterNames name, eRarity rarity, int qty, const std::string& source);
    /// Removes copies. A character without copies is removed.
    void RemoveCharacterFromOwnedList(eCharacterNames name, eRarity rarity, int count);

    // --- Statistics of the characters

    /// Returns the best characters, the best one first; of equal ones, the one that the player got first.
    OwnedCharacters GetTopCharacters(int count) const;
    OwnedCharacters GetTopCharactersByGender(bool isMale, int count) const;
    float GetTotalTopCharacterRating(int count) const;
    float GetTotalTopCharactersRatingByGender(bool isMale, int count) const;
    float GetAverageTopCharacterRating(int count) const;
    /// Whether the player has a wrestler who is clearly better than a member of this team with the same gender. Players
    /// should be told, since new wrestlers don't join a team by themselves, while the story's opponents get stronger.
    bool HasBetterThan(const std::vector<CharacterDetails*>& team) const;
    void SetTopCharacter(const CharacterDetails& details);
    void SetTopCharacter();
    /// Calculates the average rating of the player's best characters. The story's settings tell how many of them count
    /// (`NumTopChars`).
    void CalculateTopCharactersAverage();

    // The results of the following functions are rounded up.
    double GetTotalRating() const;
    double GetTotalRatingFemales() const;
    double GetAverageRating() const;
    double GetAverageRatingFemales() const;
    double GetAverageCharacterRating(eRarity rarity) const;
    double GetAverageCharacterRating(eRarity rarity, bool isMale) const;
    int GetCharCount(eRarity rarity) const;
    int GetFemaleCharCount() const;
    int GetFemaleCharCount(eRarity rarity) const;
    int GetFullyMaxedOutCharCount(eRarity rarity) const;

    // The following four functions tell whether the player has such a character.
    bool DoesContainCharacterWithRarities(const std::vector<eRarity>& anyOf) const;
    bool DoesContainCharacterWithNames(const std::vector<eCharacterNames>& anyOf) const;
    bool DoesContainCharacterWithRarityAndClass(eRarity rarity, eCharacterColors color) const;
    bool DoesContainCharacter(eRarity rarity, eCharacterColors color, int rank) const;
    OwnedCharacters GetOwnedCharOfShow(eShowType show) const;
    OwnedCharacter GetOwnedCharOfHighestRarityForSynergy(eCharacterNames name) const;

    // --- Functions for the player's teams

    int PlayerLevel() const override { return m_XpLevels.m_CurrentXpLevel; }
    std::shared_ptr<CharacterDetails> FindCharacter(const std::string& key) const override;
    std::shared_ptr<TeamManager> FindManager(const std::string& key) const override;
    bool IsResting(const CharacterDetails& character) const override;

    // --- Rest, title, and the video of the home screen

    void UpdateAllCoolDownsTimer();
    /// Called after a fight: everybody in the team of the current mode must rest.
    void SetPvpCooldowns();
    void SetAllianceCooldowns();
    /// Sets the player's title; NONE removes it.
    void SetActiveTitle(eTitle title);
    /// Sets the player's icon by its picture's name; empty for the portrait of the player's best character.
    void SetCustomProfileIcon(const std::string& icon);
    eTitle GetActiveTitle() const { return m_activeSelectedTitle; }
    /// Starts the time for which the player must wait until the next video with a reward.
    void SetAdCoolDownTimeStamp();
    /// Returns the seconds until the next video with a reward.
    int64_t UpdateAdsTime();

    // --- Saves

    std::string Pack() const;
    /// Reads from the saved text which version of the game wrote it.
    static std::string VersionIn(std::string_view packed);
    /// Reads the saved data. Returns false if a field can't be read; all other fields are still used. Also notes if
    /// another version of the game has written the save.
    bool Load(const std::string& data);
    void Pack(PackedText& f);
    std::string PackCharacters() const;
    /// Removes all characters. Must be called before those of a save are loaded.
    void ForgetCharacters();
    /// Reads one entry of the save's text; returns false if its numbers are invalid.
    bool LoadCharacter(const std::string& entry);

    OrderedMap<std::string, OwnedCharacter> m_ownedCharacters; // the player's characters, by their keys from KeyOf
    std::unique_ptr<TeamSystem> m_teamSystem;                  // never null
    OwnedTeamManagers m_ownedTeamManagers;
    PlayerWallet m_wallet;
    // The following members are never null. They are pointers so that this header needn't include those of their types.
    std::unique_ptr<PlayerInventory> m_inventory;
    std::unique_ptr<VipPassManager> m_vipPassManager;
    std::unique_ptr<BeltBonusList> m_activeBeltBonusList;
    XpLevels m_XpLevels;
    PlayerModeEnergy m_PlayerModeEnergy;
    SpecialCurrencyManager m_SpecialCurrencyMgr;
    ShardCompletionManager m_ShardCompletionMgr;
    ProfileSelectData m_profileSelectData;
    std::vector<std::string> m_newOwnedCharacters; // keys of characters that the player hasn't looked at
    SquadInfo m_bestCharacter;                     // the best character and its rating
    float m_averageRatingTopChars = 0.0f;

    std::string m_buildVersion; // version of the game that last ran on this device
    std::string m_previousBuildVersion;
    std::string m_intallDate; // date of the installation, as seconds since 1970, like the other dates here
    std::string m_LaunchDate;
    std::string m_lastLaunchDate; // date of the game's last start, without the time
    int m_sessionCount = 0;
    std::string m_lastSpentIAPDate;
    double m_totalAmountSpent = 0.0;
    std::string m_lastIapItem;
    double m_lastAmountSpent = 0.0;
    bool m_hasUpdatedSources = false;
    int64_t m_lastAllianceActivityViewed = 0;
    // Keys under which the RewardLedger notes gifts to the player: the reward for the first login, and numbered gifts
    // from the game's makers.
    static constexpr const char *loginReward = "login", *gifts = "gifts/";
    static bool m_isFBLoginRewarded();
    static std::string m_localRewardPushKey();
    std::string m_countryCode;
    std::string m_AssignedTeamManagerCollectionSet;
    std::string m_customProfileIcon;
    std::string m_showTeam; // the player's show, which PlayerTeamSystem reads and writes
    eTitle m_activeSelectedTitle = eTitle::NONE;
    int m_currentDailyQuestGachaIndex = 0;
    int m_currentBeginnerQuestGachaIndex = 0;

    int64_t AdCoolDownTimeInSec = 21'600; // seconds between two videos with a reward; -1: there are no such videos
    int64_t AdCoolDownTimeStamp = 0;      // when the next video with a reward is available
    int64_t AdCoolDownTimeLeft = 0;

    // Kept only for the save; nothing reads these.
    bool IsEulaAccepted = false;
    std::array<bool, 4> m_bTitleBeltWon{};
    std::string m_lastPvELeagueId, m_lastAllianceLeagueId;
    int m_reservedStatus = 0, m_dailyQuestReadState = 0, m_beginnerQuestReadState = 0;

private:
    void OnTalentsChanged();
    void OnSeasonPassChanged();
    std::vector<OwnedCharacter> CurrentFighters() const;
    void UpdateBuildVersion();
    template <class Matches> OwnedCharacters Where(const Matches& matches) const;
    template <class Matches> bool Any(const Matches& matches) const;

    Connection m_talents, m_seasonPass, m_levels, m_ranks;
    // whether the player had a season pass when the times for which characters rest were last computed
    bool m_hadSeasonPass = false;
    std::vector<std::string> m_unread; // saved characters that the current tables lack
};
