/*
 * Makes the marks known to ComponentTypes, so that scenes can contain them, and lists the values
 * IngameFtue carries.
 */
#include "game/FtueMarkers.h"

#include "engine/base/Fields.h"
#include "engine/scene/ComponentTypes.h"

void IngameFtue::Describe(Fields& f)
{
    MEMBERS(f, m_maxTapAttacks, m_maxSwipeAttacks, m_maxBlocks, m_maxCharge, m_energyMultiplier, m_healthMultiplier);
}

void RegisterFtueMarkers() { ComponentTypes::Register<IngameFtue, SquadSelectFtue, TeamSelectFtue, UpgradeFtue>(); }
