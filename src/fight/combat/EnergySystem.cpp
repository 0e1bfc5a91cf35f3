#include "fight/combat/EnergySystem.h"

#include "engine/base/Fields.h"

void EnergySystem::Describe(Fields& f) { MEMBERS(f, m_energy); }
