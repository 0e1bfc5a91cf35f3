// The rank of a card.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCardTier, NONE, BASIC, SP_CHARGE, SP_SHARED, SP_SIGNATURE, SP_SUPER, TAG_TRANSITION, AUTO_MOVE, MAX)

/// Whether the card is a special, a signature or a super.
constexpr bool IsSpecial(eCardTier tier) { return tier >= eCardTier::SP_SHARED && tier <= eCardTier::SP_SUPER; }
constexpr bool IsSpecialOrCharge(eCardTier tier) { return IsSpecial(tier) || tier == eCardTier::SP_CHARGE; }
