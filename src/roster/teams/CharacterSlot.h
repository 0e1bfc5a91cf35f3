// A place in a team: when it opens, which wrestler has it, and how much health the wrestler has left between the fights
// of a mode.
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
    /// The slot is open from this level of the player on. Only used for saves that don't say whether it is open.
    int m_unlocklevel = 0;
    int m_UnlockNewLevel = 30; // level of the player at which the slot opens, even if the save says that it is closed
    // wrestlers of this class get a bonus when they defend in this slot; MAX: none
    eCharacterColors m_SlotColor = eCharacterColors::MAX;
    float m_SlotBonus = 0.0f; // bonus for defenders of the class m_SlotColor: 0.1 raises their rating by 10 percent

    float m_SlotHealth = 0.0f;
    float m_SlotMaxHealth = 0.0f; // the wrestler's full health at the time when m_SlotHealth was last set
    std::string m_SlotKeyPrev;    // key of the wrestler who had this place before
    int m_SlotUnlocked = -1;      // whether the slot is open: -1: not known yet, 0: closed, 1: open for good
    int m_NodeID = -1;            // the node of an alliance's war that the wrestler defends
    std::shared_ptr<CharacterDetails> m_characterRef;

    bool IsUnlocked(const TeamOwner& owner);
    void UpdateSlotUnlockKey(int playerLevel);
    /// Returns the slot's wrestler; null if there is none, or if the slot is closed.
    CharacterDetails* GetCharacter(const TeamOwner& owner)
    {
        return IsUnlocked(owner) ? m_characterRef.get() : nullptr;
    }
    /// Puts the wrestler into the slot, with full health. Null empties the slot.
    void SetCharacterRef(std::shared_ptr<CharacterDetails> character);
    void Reset();
    /// The wrestler's rating for defence in this slot. Defenders fight alone, so only the slot's bonus counts, no
    /// synergies.
    int DefenseRating(const CharacterDetails& character) const;
    /// The wrestler's health as a part of the full health; 1 if the save has lost the full health.
    float HealthPart() const { return m_SlotMaxHealth > 0.0f ? m_SlotHealth / m_SlotMaxHealth : 1.0f; }

    std::string Pack() const;
    bool LoadData(const std::string& text, const TeamOwner& owner);

    /// Lists the members that the table of team layouts defines, and no others.
    void Describe(Fields& f);
};
