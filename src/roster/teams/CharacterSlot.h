// A place in a team: when it opens, who stands in it, and what is left of his health between the fights of a mode.
#pragma once

#include "items/kinds/eCharacterColors.h"

#include <memory>
#include <string>

class CharacterDetails;
class Fields;
class TeamOwner;

class CharacterSlot
{
public:
    int m_unlocklevel = 0;                                // that opens it where a save doesn't say whether it is open
    int m_UnlockNewLevel = 30;                            // the player's level that opens it
    eCharacterColors m_SlotColor = eCharacterColors::MAX; // a class that is worth more here in defence; MAX: none
    float m_SlotBonus = 0.0f;                             // by that part

    float m_SlotHealth = 0.0f;
    float m_SlotMaxHealth = 0.0f; // when it was last set
    std::string m_SlotKeyPrev;    // who stood here last
    int m_SlotUnlocked = -1;      // -1: not known yet, 0: closed, 1: open for good
    int m_NodeID = -1;            // of an alliance's war
    std::shared_ptr<CharacterDetails> m_characterRef;

    bool IsUnlocked(const TeamOwner& owner);
    void UpdateSlotUnlockKey(int playerLevel);
    /// Null for a closed slot, too.
    CharacterDetails* GetCharacter(const TeamOwner& owner)
    {
        return IsUnlocked(owner) ? m_characterRef.get() : nullptr;
    }
    /// With all his health. Null empties the slot.
    void SetCharacterRef(std::shared_ptr<CharacterDetails> character);
    void Reset();
    /// What he is worth in defence here: each fights alone, so that only his place makes him better.
    int DefenseRating(const CharacterDetails& character) const;
    /// 0 to 1; full where a save has lost how much that was.
    float HealthPart() const { return m_SlotMaxHealth > 0.0f ? m_SlotHealth / m_SlotMaxHealth : 1.0f; }

    std::string Pack() const;
    bool LoadData(const std::string& text, const TeamOwner& owner);

    /// The part that its layout gives.
    void Describe(Fields& f);
};
