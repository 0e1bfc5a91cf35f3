// One pool of the energy that fights cost. It fills up with time, to a most that grows with the player's level.
#pragma once

#include "engine/base/Event.h"
#include "items/kinds/eEnergyMode.h"

#include <algorithm>
#include <cstdint>
#include <string>

class PackedText;

class ModeSpecificEnergy
{
public:
    static constexpr int DefaultEnergy = 10;
    [[clang::no_destroy]] static inline constinit Event<eEnergyMode, int, int> OnPlayerEnergyChangeEvent; // energy and its most

    explicit ModeSpecificEnergy(eEnergyMode mode = eEnergyMode::DEFAULT) : m_eModeType(mode) {}

    /// Once the player's level is known.
    void Init();
    int GetMaxEnergy() const;
    /// Seconds for each unit, as they are now: a season pass makes them fewer.
    int EnergyFillingSecs() const;

    void SetEnergyLevel(int value);
    void IncrementEnergyLevelByValue(int units) { SetEnergyLevel(m_EnergyLevel + units); }
    void AttemptRefillEnergy() { SetEnergyLevel(m_MaxEnergyLevel); }
    /// Of a way that may ask for more than there is room for: nobody could ever go it.
    int CostOf(int way) const { return std::clamp(way, 0, m_MaxEnergyLevel); }
    bool CheckRequiredEnergy(int cost) const { return m_EnergyLevel >= cost; }
    /// False, and nothing is taken, where there isn't enough.
    bool AttemptConsumeEnergy(int cost);
    float EnergyFactor() const { return static_cast<float>(m_EnergyLevel) / static_cast<float>(m_MaxEnergyLevel); }

    /// Adds what the time since has brought; true where that is something. Now and then, while the menus show.
    bool UpdateEnergyLevel();
    /// A level that brings more room also fills it.
    void UpdateEnergyOnLevelIncreased();

    std::string Pack() const;
    bool LoadData(const std::string& data);
    void Pack(PackedText& f);

    eEnergyMode m_eModeType;
    int m_EnergyLevel = DefaultEnergy;
    int m_MaxEnergyLevel = DefaultEnergy;
    int64_t m_fLastFillingTick = 0; // from when on the next unit counts, by the game's clock
    int m_waitSec = 0;              // until it comes, when last looked at
};
