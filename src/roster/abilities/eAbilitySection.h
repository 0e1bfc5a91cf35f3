// The groups into which a wrestler's abilities are divided.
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
