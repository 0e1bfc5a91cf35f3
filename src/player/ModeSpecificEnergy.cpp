#include "player/ModeSpecificEnergy.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"

#include <algorithm>

static constexpr const char* _opSep = "53;";

void ModeSpecificEnergy::Init()
{
    m_MaxEnergyLevel = GetMaxEnergy();
    m_EnergyLevel = std::min(m_EnergyLevel, m_MaxEnergyLevel);
}

int ModeSpecificEnergy::GetMaxEnergy() const
{
    if (m_eModeType == eEnergyMode::ALLIANCE_WAR) return DefaultEnergy;
    const std::vector<PLAYER_ENERGY>& levels = GameVariables::Instance().m_PlayerEnergy;
    auto row = std::find_if(levels.rbegin(), levels.rend(),
                            [](const PLAYER_ENERGY& it) { return it.PlayerXPLevel <= PlayerData::Level(); });
    if (row == levels.rend()) return DefaultEnergy;
    return std::max(m_eModeType == eEnergyMode::DEFAULT ? row->PlayerEnergy : row->AllianceEventEnergy, 1);
}

int ModeSpecificEnergy::EnergyFillingSecs() const
{
    const GameVariables& variables = GameVariables::Instance();
    bool isAlliance = m_eModeType == eEnergyMode::ALLIANCE_EVENTS;
    int seconds = isAlliance ? variables.AllianceEnergyFillingTimeInSec : variables.EnergyFillingTimeInSec;
    if (m_eModeType != eEnergyMode::ALLIANCE_WAR && PlayerData::HasSeasonPass()) {
        const SeasonPassVariable& pass = variables.m_SeasonPassVariable;
        float factor = isAlliance ? pass.m_AllianceEnergyFastRecharge : pass.m_DefaultEnergyFastRecharge;
        seconds = static_cast<int>(static_cast<float>(seconds) * factor);
    }
    return std::max(seconds, 1);
}

void ModeSpecificEnergy::SetEnergyLevel(int value)
{
    m_EnergyLevel = std::min(value, m_MaxEnergyLevel);
    OnPlayerEnergyChangeEvent(m_eModeType, m_EnergyLevel, m_MaxEnergyLevel);
}

bool ModeSpecificEnergy::AttemptConsumeEnergy(int cost)
{
    if (!CheckRequiredEnergy(cost)) return false;
    if (m_EnergyLevel == m_MaxEnergyLevel) m_fLastFillingTick = GameManager::TimeInSeconds();
    SetEnergyLevel(m_EnergyLevel - cost);
    return true;
}

bool ModeSpecificEnergy::UpdateEnergyLevel()
{
    if (m_EnergyLevel >= m_MaxEnergyLevel) return false;
    int64_t now = GameManager::TimeInSeconds(), period = EnergyFillingSecs();
    m_fLastFillingTick = std::min(m_fLastFillingTick, now); // if the clock was set back, the waiting time starts now
    int64_t elapsed = now - m_fLastFillingTick;
    m_waitSec = static_cast<int>(std::max<int64_t>(period - elapsed, 0));
    if (elapsed <= period) return false;
    int64_t room = m_MaxEnergyLevel - m_EnergyLevel;
    IncrementEnergyLevelByValue(static_cast<int>(std::min(elapsed / period, room)));
    m_fLastFillingTick = now - elapsed % period;
    return true;
}

void ModeSpecificEnergy::UpdateEnergyOnLevelIncreased()
{
    int before = std::exchange(m_MaxEnergyLevel, GetMaxEnergy());
    if (m_MaxEnergyLevel > before) AttemptRefillEnergy();
}

void ModeSpecificEnergy::Pack(PackedText& f)
{
    f(m_EnergyLevel, 0);
    // the pool's maximum is saved, but not read again, since it follows from the player's level
    int most = m_MaxEnergyLevel;
    f(most, 0);
    f(m_fLastFillingTick, 0);
}

std::string ModeSpecificEnergy::Pack() const { return PackedText::Write(_opSep, *this) + _opSep; }

bool ModeSpecificEnergy::LoadData(const std::string& data)
{
    bool isSound = data.empty() || PackedText::Read(data, _opSep, *this);
    m_MaxEnergyLevel = GetMaxEnergy();
    m_EnergyLevel = std::clamp(m_EnergyLevel, 0, m_MaxEnergyLevel);
    return isSound;
}
