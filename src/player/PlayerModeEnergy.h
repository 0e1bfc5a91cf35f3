// The energy that the player spends on fights, with a pool for each kind of fight that has its own. PlayerData owns
// this.
#pragma once

#include "engine/base/Connections.h"
#include "game/kinds/eGameMode.h"
#include "player/ModeSpecificEnergy.h"

#include <array>

class PlayerModeEnergy
{
public:
    void Init();
    void UpdateEnergyLevel();

    ModeSpecificEnergy& GetModeSpecificEnergy(eEnergyMode mode) { return m_pools.at(static_cast<size_t>(mode)); }
    ModeSpecificEnergy& GetModeSpecificEnergy(eGameMode mode);

    std::string Pack() const;
    /// Reads the saved pools. Returns false if some of the text was invalid.
    bool LoadData(const std::string& data);

private:
    std::array<ModeSpecificEnergy, 3> m_pools{ModeSpecificEnergy(eEnergyMode::DEFAULT),
                                              ModeSpecificEnergy(eEnergyMode::ALLIANCE_EVENTS),
                                              ModeSpecificEnergy(eEnergyMode::ALLIANCE_WAR)};
    Connection m_levelUp;
};
