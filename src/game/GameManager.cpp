#include "game/GameManager.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/net/WebAddress.h"
#include "game/RemoteSwitches.h"
#include "services/utilities/ServiceSettings.h"

GameManager::GameManager() = default;
GameManager::~GameManager() = default;

// the game manager outlives every fight, so its values aren't rewound
void GameManager::Describe(Fields& f) { SKIPPED(f, *this); }

// --- The managers

size_t GameManager::NextPlace()
{
    static size_t places = 0;
    return places++;
}

void GameManager::Keep(size_t place, std::shared_ptr<void> manager)
{
    if (place >= m_managers.size()) m_managers.resize(place + 1);
    m_managers[place].swap(manager);
}

static std::string EntryOf(eGameMode mode) { return Text::Format(";{0};", static_cast<int>(mode)); }

bool GameManager::IsUnlocked(eGameMode mode)
{
    return m_instance && Text::Contains(m_instance->ModesUnlocked, EntryOf(mode));
}
void GameManager::Unlock(eGameMode mode)
{
    if (m_instance && !IsUnlocked(mode)) m_instance->ModesUnlocked += EntryOf(mode);
}

bool GameManager::CheckForVersionUpdate()
{
    return RemoteSwitches::Get().VersionUpdateString > CurrentVersion &&
           !WebAddress::OnlySafe(ServiceSettings::Get().storePageUrl).empty();
}

void GameManager::QV_Part_2()
{
    if (!std::exchange(m_hasRunPart2, true)) OnSetStoreReff();
}
