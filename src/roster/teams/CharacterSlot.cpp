#include "roster/teams/CharacterSlot.h"

#include "core/data/PackedText.h"
#include "engine/base/Fields.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/WholeRating.h"
#include "roster/teams/TeamOwner.h"

bool CharacterSlot::IsUnlocked(const TeamOwner& owner)
{
    if (m_SlotUnlocked != 1 && owner.PlayerLevel() >= m_UnlockNewLevel) m_SlotUnlocked = 1;
    return m_SlotUnlocked == 1;
}

void CharacterSlot::UpdateSlotUnlockKey(int playerLevel)
{
    if (m_SlotUnlocked == -1) m_SlotUnlocked = playerLevel >= m_unlocklevel;
}

void CharacterSlot::SetCharacterRef(std::shared_ptr<CharacterDetails> character)
{
    m_characterRef = std::move(character);
    m_SlotKeyPrev = m_characterRef ? m_characterRef->GetCharacterKey() : std::string();
    if (m_characterRef)
        m_SlotHealth = m_SlotMaxHealth = m_characterRef->m_Health;
    else
        m_NodeID = -1;
}

int CharacterSlot::DefenseRating(const CharacterDetails& character) const
{
    const bool isFavoured = m_SlotColor == character.m_characterColors;
    return WholeRating(character.m_CharRating * (isFavoured ? 1.0f + m_SlotBonus : 1.0f));
}

void CharacterSlot::Reset()
{
    m_characterRef = nullptr;
    m_SlotKeyPrev.clear();
    m_SlotColor = eCharacterColors::MAX;
    m_SlotBonus = m_SlotHealth = m_SlotMaxHealth = 0.0f;
}

namespace {

struct PackedSlot
{
    CharacterSlot& slot;
    std::string key;

    void Pack(PackedText& f)
    {
        f(key);
        f(slot.m_SlotHealth, 0.0f);
        f(slot.m_SlotKeyPrev);
        f(slot.m_SlotMaxHealth, 0.0f);
        f(slot.m_NodeID, -1);
        f(slot.m_SlotUnlocked, -1);
        f.SkipField();
    }
};

}

/// Returns the slot's text for the save. If only the player's other device knows the slot's wrestler, the wrestler
/// stays there until another one gets the slot.
std::string CharacterSlot::Pack() const
{
    return PackedText::Write("|", PackedSlot{const_cast<CharacterSlot&>(*this),
                                             m_characterRef ? m_characterRef->GetCharacterKey() : m_SlotKeyPrev});
}

bool CharacterSlot::LoadData(const std::string& text, const TeamOwner& owner)
{
    if (text.empty()) return true;
    PackedSlot packed{*this, {}};
    bool isSound = PackedText::Read(text, "|", packed);
    if (auto character = packed.key.empty() ? nullptr : owner.FindCharacter(packed.key)) m_characterRef = character;
    return isSound;
}

void CharacterSlot::Describe(Fields& f) { MEMBERS(f, m_unlocklevel, m_UnlockNewLevel, m_SlotColor, m_SlotBonus); }
