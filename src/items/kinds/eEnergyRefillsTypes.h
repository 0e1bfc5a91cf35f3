// How much energy a refill gives.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eEnergyRefillsTypes, ENERGY_REFILLS_UNITS, ENERGY_REFILLS_MAX, LAST)
