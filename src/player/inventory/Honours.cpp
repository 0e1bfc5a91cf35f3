// Titles, profile icons and badges: items that only serve to be shown.
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/inventory/ItemInventory.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"

#include <algorithm>
#include <tuple>

static ItemId IdOf(eTitle title) { return {eItemCategory::TITLE, static_cast<int>(title)}; }

int ItemInventory::Earn(const ItemId& id)
{
    Stack& stack = Place(id);
    if (stack->GetQuantity() == 0) stack->m_TimeStamp = GameManager::TimeInSeconds();
    stack->SetQuantity(stack->GetQuantity() + 1);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    return stack->GetQuantity();
}

/// Gives the player a title. If other titles belong to this one, they are given and announced first.
bool ItemInventory::AddTitles(eTitle title, const std::string& source)
{
    const DataTable<Title>& titles = ItemTables::Current().m_TitleCollection;
    const Title* record = titles.Find(&Title::m_eTitle, title);
    if (!record) return false;
    int count = Earn(IdOf(title));
    Reports::Record("OnTitleAdded", {{"title", title}, {"source", source}});
    for (const Title& other : titles)
        if (other.m_AssociatedTitle && other.m_AssociatedOnTitle == title && other.m_AsscociatedCount == count &&
            other.m_eTitle != title)
            AddTitles(other.m_eTitle, source);
    OnNotice(Texts::Format("k_TITLE_OWNED_MSG", record->GetName()), IdOf(title));
    return true;
}

bool ItemInventory::AddProfileIcons(eProfileIcon icon, const std::string& source)
{
    if (!ItemTables::Current().m_ProfileIconCollection.Find(&ProfileIcon::m_eProfileIcon, icon)) return false;
    ItemId id{eItemCategory::PROFILE_ICONS, static_cast<int>(icon)};
    const int count = Earn(id);
    Reports::Record("OnProfileIconAdded", {{"icon", icon}});
    OnNotice(Texts::Get(count > 1 ? "k_PROFILE_ICON_DUP" : "k_PROFILE_ICON_EARNED"), id);
    return true;
}

bool ItemInventory::AddBadge(int type)
{
    const BadgeData* badge = ItemTables::Current().m_BadgeDataCollection.Find(&BadgeData::type, type);
    if (!badge) return false;
    Stack& stack = Place({eItemCategory::BADGE, type});
    if (stack->GetQuantity() == 0) stack->SetQuantity(1);
    int64_t lasts = badge->expiryTimeSeconds;
    stack->m_Timer.m_TimeInSeconds = lasts > 0 ? GameManager::TimeInSeconds() + lasts : -1;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    return true;
}

bool ItemInventory::IsTitleOwned(eTitle title) const { return Count(IdOf(title)) > 0; }

bool ItemInventory::IsValidForTitle(int showTitle, int hideTitle) const
{
    return (showTitle == -1 || IsTitleOwned(static_cast<eTitle>(showTitle))) &&
           (hideTitle == -1 || !IsTitleOwned(static_cast<eTitle>(hideTitle)));
}

std::vector<const Title*> ItemInventory::GetOwnedTitleList() const
{
    std::vector<std::pair<const Title*, int64_t>> owned;
    for (const Stack& stack : StacksOf(eItemCategory::TITLE))
        if (const Title* title = ItemTables::Current().m_TitleCollection.Find(
                &Title::m_eTitle, static_cast<eTitle>(stack->m_id.subtype1)))
            owned.emplace_back(title, stack->m_TimeStamp);
    std::ranges::stable_sort(owned, std::greater<>(),
                             [](const auto& it) { return std::tuple(it.first->m_TitleRarity, it.second); });
    std::vector<const Title*> titles;
    for (const auto& [title, since] : owned) titles.push_back(title);
    return titles;
}

std::string ItemInventory::GetAllTitleStr() const
{
    std::vector<std::string> numbers;
    for (const Title* title : GetOwnedTitleList()) numbers.push_back(std::to_string(static_cast<int>(title->m_eTitle)));
    return Text::Join(numbers, "~");
}
