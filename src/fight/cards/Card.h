// A move of a fighter's deck as the fight uses it: its kind, its cost, and how it ends. Belongs to the deck.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/eCardBlockableType.h"
#include "fight/kinds/eCardIcon.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eChargeType.h"
#include "fight/kinds/eLoopType.h"
#include "fight/kinds/eMatchType.h"
#include "fight/kinds/eMoveGender.h"
#include "fight/kinds/eMoveType.h"
#include "fight/kinds/eMyButton.h"
#include "fight/kinds/ePinType.h"
#include "fight/kinds/eTandemTagCategory.h"
#include "items/kinds/eCharacterNames.h"

#include <string>
#include <vector>

class CharacterDetails;

class Card : public HeapObject
{
public:
    eMoveGender m_cardGender = eMoveGender::MALE_ONLY;
    std::string m_key;   // the card's key in the collection of all cards
    std::string m_name;  // the key of the card's name in the texts
    float m_cost = 0.0f; // special energy that the card costs
    eMoveType m_type = eMoveType::DASH_FOWARD;
    eChargeType m_chargeType = eChargeType::NONE;
    eCardBlockableType m_blockableType = eCardBlockableType::UNBLOCKABLE;
    eCardTier m_specialTier = eCardTier::NONE;
    eCardIcon m_icon = eCardIcon::NONE;
    eLoopType m_loopType = eLoopType::NONE;
    eMyButton m_myButton = eMyButton::NONE; // the move that the card plays

    // How the move ends
    ePinType m_pinType = ePinType::None;
    bool m_isSubmission = false;
    bool m_isForceQte = false;
    bool m_isWeaponMove = false;
    // the only type of match in which the card exists; NONE for other cards
    eMatchType m_isMatchSpecificMove = eMatchType::NONE;
    bool m_loopDamageMove = false; // the move hurts the opponent again and again while it holds them
    ePinType m_loopDamagePin = ePinType::None;
    float m_loopDamageTime = 0.5f;
    std::string m_spriteName;

    // Some moves have a second version, which uses a prop of the ring. Whether the card always uses that version,
    // whether it has one, and whether it uses it now
    bool m_alwaysModifierOn = false;
    bool m_hasModifier = false;
    bool m_isModifierActive = false;

    // About other characters who take part in the move
    bool m_isGuestInvolved = false;
    bool m_isGuestMale = true;
    std::string m_guestName;
    std::string m_guestAnimName;
    bool m_isTandemTagMove = false;
    std::string m_tandemTagAnimName;
    eTandemTagCategory m_tandemTagCat = eTandemTagCategory::Generic;
    std::vector<eCharacterNames> m_teamMate; // the partners for whom the card was made

    bool m_isStolenSignature = false; // the card was taken over from the opponent

    /// Includes charges, calls for a partner and climbs, which IsSpecial(m_specialTier) leaves out.
    bool isSpecial() const { return m_specialTier >= eCardTier::SP_CHARGE && m_specialTier <= eCardTier::AUTO_MOVE; }

    /// Returns the kind of charge (a punch, a kick or a grab) that brings the opponent into the hold of this card's
    /// special.
    eChargeType GetChargeTypeForLoop(bool isMale) const;
    /// Returns the factor on the damage of this attacker's hits with the card. `isFixed`: for the grip that begins a
    /// special, which has the same factor for all cards and attackers; `isSubmission`: for a hold.
    float GetDamage(bool isFixed, bool isSubmission, const CharacterDetails& attacker) const;
    /// The damage of the whole card if it isn't reversed and no player presses anything: a hold hurts as long as it
    /// lasts.
    float GetWholeDamage(const CharacterDetails& attacker) const;

    void Describe(Fields& f) override;
};
