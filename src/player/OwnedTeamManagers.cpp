#include "player/OwnedTeamManagers.h"

#include "engine/data/Text.h"
#include "roster/Warehouse.h"
#include "services/analytics/Reports.h"

#include <algorithm>

static constexpr const char *betweenManagers = "59;", *behindName = "49;";

static std::shared_ptr<TeamManager> MakeManager(const std::string& key)
{
    const TeamManager* original = Warehouse::Current().m_TeamManagerCollection.GetTeamManager(key);
    return original ? std::make_shared<TeamManager>(*original) : nullptr;
}

// --- One manager

std::string OwnedTeamManager::Pack() const { return m_TeamManager->Pack(GetQuantity()); }

bool OwnedTeamManager::LoadData(const std::string& text)
{
    int quantity = 0;
    bool isSound = m_TeamManager->LoadData(text, quantity);
    SetQuantity(quantity);
    return isSound;
}

// --- All managers

OwnedTeamManagers::Owned OwnedTeamManagers::GetOwnedTeamManager(eTeamManagerName name) const
{
    const auto owned = m_ownedTeamManagers.find(EnumText(name));
    return owned == m_ownedTeamManagers.end() ? nullptr : owned->second;
}

std::vector<const TeamManager*> OwnedTeamManagers::GetUnownedTeamManager() const
{
    return Warehouse::Current().m_TeamManagerCollection.GetAllTeamManagerUnowned(
        [this](const TeamManager& manager) { return IsTeamManagerOwned(manager.m_eNames); });
}

int OwnedTeamManagers::GetNoOfOwnedManagersbyClass(eTeamManagerClass type) const
{
    return static_cast<int>(std::ranges::count_if(
        m_ownedTeamManagers, [&](const auto& it) { return it.second->m_TeamManager->m_ManagerClass == type; }));
}
int OwnedTeamManagers::GetNoOfOwnedManagersbyRank(int rank) const
{
    return static_cast<int>(std::ranges::count_if(
        m_ownedTeamManagers, [&](const auto& it) { return it.second->m_TeamManager->m_currentRank == rank; }));
}

bool OwnedTeamManagers::AddedTeamMangersToOwnedList(eTeamManagerName name, int qty)
{
    const std::string key = EnumText(name);
    std::shared_ptr<TeamManager> manager = MakeManager(key);
    if (!manager || manager->m_disableManager) return false;
    Reports::Record("ManagerAdded", {{"who", *manager}});
    Owned& owned = m_ownedTeamManagers[key];
    if (!owned) {
        manager->CalculateMgrStatsForCurrentRankLevel();
        owned = std::make_shared<OwnedTeamManager>(std::move(manager));
        m_newOwnedTeamManagers.push_back(key);
    }
    owned->SetQuantity(owned->GetQuantity() + qty);
    return true;
}

void OwnedTeamManagers::RemoveTeamManagersFromOwnedList(eTeamManagerName name)
{
    const std::string key = EnumText(name);
    std::erase(m_newOwnedTeamManagers, key);
    m_ownedTeamManagers.erase(key);
}

void OwnedTeamManagers::ReAssign() { LoadData(Pack()); }

// --- Saves

std::string OwnedTeamManagers::Pack() const
{
    std::vector<std::string> entries = m_unread;
    for (const auto& [key, owned] : m_ownedTeamManagers)
        entries.push_back(std::to_string(static_cast<int>(owned->m_TeamManager->m_eNames)) + behindName +
                          owned->Pack());
    return Text::Join(entries, betweenManagers);
}

bool OwnedTeamManagers::LoadData(const std::string& text)
{
    bool isSound = true;
    m_ownedTeamManagers.clear();
    m_unread.clear();
    for (const std::string& entry : Text::SplitWithoutEmpty(text, betweenManagers)) {
        const std::vector<std::string> parts = Text::Split(entry, behindName);
        const std::optional<int> number = Text::ToInt(parts[0]);
        isSound &= number.has_value();
        const std::string key = EnumText(static_cast<eTeamManagerName>(number.value_or(0)));
        std::shared_ptr<TeamManager> manager = MakeManager(key);
        if (!manager) {
            m_unread.push_back(entry);
            continue;
        }
        auto owned = std::make_shared<OwnedTeamManager>(std::move(manager));
        if (parts.size() > 1) isSound &= owned->LoadData(parts[1]);
        m_ownedTeamManagers[key] = owned;
    }
    return isSound;
}
