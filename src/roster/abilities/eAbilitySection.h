// The part of a character's abilities that one belongs to.
#pragma once

enum class eAbilitySection : int
{
    ADVANCE_ABILITY,
    BASE_ABILITY,
    SIGNATURE_MOVE_ABILITY,
    PASSIVE_ABILITY,
    POWER_ABILITY,
    MAX
};
