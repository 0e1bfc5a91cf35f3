// A pool of the energy that fights cost. It refills with time, up to a maximum that grows with the player's level.
#pragma once

#include "core/data/PackedRecord.h"
#include "engine/base/Event.h"
#include "items/kinds/eEnergyMode.h"

#include <algorithm>
#include <cstdint>
#include <string>

class PackedText;

class ModeSpecificEnergy : public PackedRecord
{
public:
    static constexpr int DefaultEnergy = 10;
    /// Raised when the player's energy has changed; passes its kind, the energy, and its maximum.
    [[clang::no_destroy]] static inline constinit Event<eEnergyMode, int, int> OnPlayerEnergyChangeEvent;

    explicit ModeSpecificEnergy(eEnergyMode mode = eEnergyMode::DEFAULT) : m_eModeType(mode) {}

    /// Sets the pool's maximum. Must be called once the player's level is known.
    void Init();
    int GetMaxEnergy() const;
    /// Returns the seconds that one unit takes to refill now; a season pass shortens them.
    int EnergyFillingSecs() const;

    void SetEnergyLevel(int value);
    void IncrementEnergyLevelByValue(int units) { SetEnergyLevel(m_EnergyLevel + units); }
    void AttemptRefillEnergy() { SetEnergyLevel(m_MaxEnergyLevel); }
    /// Returns the energy that the player pays for entering a map. `way` is the price in the map's table. The player
    /// never pays more than the pool's maximum, since nobody could have it.
    int CostOf(int way) const { return std::clamp(way, 0, m_MaxEnergyLevel); }
    bool CheckRequiredEnergy(int cost) const { return m_EnergyLevel >= cost; }
    /// Takes energy for a fight. Returns false and takes nothing if there is too little.
    bool AttemptConsumeEnergy(int cost);
    float EnergyFactor() const { return static_cast<float>(m_EnergyLevel) / static_cast<float>(m_MaxEnergyLevel); }

    /// Adds the energy that has refilled since the last call; returns whether there was any. Called regularly while
    /// menus are shown.
    bool UpdateEnergyLevel();
    /// Called after the player has reached a new level: fills the pool if its maximum has grown.
    void UpdateEnergyOnLevelIncreased();

    std::string Pack() const;
    bool LoadData(const std::string& data);
    void Pack(PackedText& f);

    eEnergyMode m_eModeType;
    int m_EnergyLevel = DefaultEnergy;
    int m_MaxEnergyLevel = DefaultEnergy;
    int64_t m_fLastFillingTick = 0; // when the wait for the next unit of energy began, by the game's clock
    int m_waitSec = 0;              // seconds until the next unit of energy, at the last update
};
