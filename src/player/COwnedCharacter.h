// A character that the player owns with a certain number of stars: the number of copies, the character's progress, and
// its rest after fights. PlayerData owns it.
#pragma once

#include "core/data/PackedRecord.h"
#include "engine/base/Event.h"
#include "items/OwnedItem.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eRarity.h"
#include "roster/ranks/LadderPlace.h"

#include <memory>

class CharacterDetails;
class ItemInfo;
class PackedText;
struct CoolDownCost;
enum class eCharacterColors : int;
enum class eGameMode : int;

class COwnedCharacter : public OwnedItem, public PackedRecord
{
public:
    /// Raised when a wrestler's contract as a free agent, which works only for some time, has become active or idle.
    [[clang::no_destroy]] static inline constinit Event<bool, eCharacterNames, eRarity>
        OnAuthorityCharacterUpdatedEvent;

    /// Raised when the player has got the character, or another copy of it, and keeps it.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&> OnReceived;
    /// Raised when the character's overdrive has risen; passes by how much, and whether a material was the reason. If
    /// not, it was another copy of the character.
    [[clang::no_destroy]] static inline constinit Event<const CharacterDetails&, int, bool> OnOverdriven;

    /// Makes a character at the lowest rank and level; null if there is no such character.
    static std::shared_ptr<COwnedCharacter> Make(eCharacterNames name, eRarity rarity);
    COwnedCharacter(eCharacterNames name, eRarity rarity, std::shared_ptr<CharacterDetails> character);

    /// Returns the wrestler of whom the character is a variant.
    eCharacterNames ActualName() const;
    int CharacterRating() const; // returns the character's rating, rounded down
    /// Returns the highest rank and level that the character has reached, even if the current tables end earlier.
    LadderPlace HighestReached() const;

    // --- Rest after a fight. The first kind is that of versus fights, the second that of alliances.

    void SetPVPCoolDownTimer(int xpLevel, int64_t startTime, float multiplier);
    void SetAllianceCoolDownTimer(int xpLevel, int64_t startTime, float multiplier);
    void UpdateCoolDownTimer();
    void UpdateAllianceCoolDownTimer();
    /// Whether the character rests after a match of this mode or a similar one.
    bool IsRestingFor(eGameMode mode);
    void ResetPVPCoolDownTimer() { m_PVPCoolDownTimer.m_TimeInSeconds = -1; }
    void ResetAllianceCoolDownTimer() { m_AllianceCoolDownTimer.m_TimeInSeconds = -1; }
    /// Returns the price for ending the rest after a versus match now; 0 if the character doesn't rest.
    int CalculateCoolDownCost() const;
    int CalculateAllianceCoolDownCost() const;
    eCurrency GetCooldownCurrency() const;
    eCurrency GetAllianceCooldownCurrency() const;
    /// Multiplies the time for which the character still rests after a versus match.
    void ChangeExistingPvPCoolDownValues(float factor);

    // --- Materials. Each function refuses those that don't fit the character, and too many.

    bool ApplyOverDriveMat(eRarity rarity, eCharacterColors color);
    bool ApplySmashingSkill(eRarity rarity, eCharacterColors color);
    bool ApplyStealSkill(eRarity rarity, eCharacterColors color);
    bool ApplyFreeAgent();
    /// Uses up one of the player's items for the character. One item is enough to hire a free agent, a wrestler who is
    /// only active for a time: after a rest, the free agent becomes active again without another one.
    bool Use(const ItemInfo& item);

    // --- A free agent is active for a time, then idle for one, and can then be made active again.

    void CalculateAllTimeStamp();
    void UpdateFreeAgentTime();
    void ActivateFreeAgentMaterial();

    void ClearItem() override;
    std::string Pack() const;
    /// Reads the saved character. Returns false if a number can't be read; all other values are still used.
    bool LoadData(const std::string& data);
    void Pack(PackedText& f);

    std::shared_ptr<CharacterDetails> m_character;
    eCharacterNames m_CharacterName;
    eRarity m_RarityType;
    QVAsyncTimer m_PVPCoolDownTimer; // time until the character may fight in versus again
    QVAsyncTimer m_AllianceCoolDownTimer;

private:
    const CoolDownCost& PvPCost() const;
    const CoolDownCost& AllianceCost() const;
    bool ApplySkill(int& count, int most, eRarity rarity, eCharacterColors color);
    void SetRankAndLevel(const LadderPlace& place);

    // the highest rank and level that the character has reached, if the current tables end earlier
    LadderPlace m_earned;
};
