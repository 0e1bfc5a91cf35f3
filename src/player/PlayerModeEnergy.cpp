#include "player/PlayerModeEnergy.h"

#include "engine/data/Text.h"
#include "ui/framework/UIManager.h"

static constexpr const char* _opSep1 = "52;";

void PlayerModeEnergy::Init()
{
    for (ModeSpecificEnergy& pool : m_pools) pool.Init();
    m_levelUp = UIManager::OnExperienceChangeEvent.Connect([this](int) {
        for (ModeSpecificEnergy& pool : m_pools) pool.UpdateEnergyOnLevelIncreased();
    });
}

void PlayerModeEnergy::UpdateEnergyLevel()
{
    for (ModeSpecificEnergy& pool : m_pools) pool.UpdateEnergyLevel();
}

ModeSpecificEnergy& PlayerModeEnergy::GetModeSpecificEnergy(eGameMode mode)
{
    return GetModeSpecificEnergy(mode == eGameMode::ALLIANCE_EVENT ? eEnergyMode::ALLIANCE_EVENTS
                                                                   : eEnergyMode::DEFAULT);
}

std::string PlayerModeEnergy::Pack() const
{
    std::vector<std::string> parts;
    for (const ModeSpecificEnergy& pool : m_pools) {
        parts.push_back(std::to_string(static_cast<int>(pool.m_eModeType)));
        parts.push_back(pool.Pack());
    }
    return Text::Join(parts, _opSep1);
}

bool PlayerModeEnergy::LoadData(const std::string& data)
{
    if (data.empty()) return true;
    bool isSound = true;
    std::vector<std::string> parts = Text::Split(data, _opSep1);
    for (size_t i = 0; i + 1 < parts.size(); i += 2) {
        std::optional<int> mode = Text::ToInt(parts[i]);
        bool isKnown = mode && *mode >= 0 && *mode < static_cast<int>(m_pools.size());
        isSound &= isKnown && m_pools[static_cast<size_t>(*mode)].LoadData(parts[i + 1]);
    }
    return isSound;
}
