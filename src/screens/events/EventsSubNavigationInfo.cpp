#include "screens/events/EventsSubNavigationInfo.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"

#include <algorithm>

static constexpr const char* file = "31_EventsSubNavigationInfo/PvEEventsSubNavigationMenuList.txt";
static constexpr const char* playedKey = "MOST_PLAYED_CATEGORY";

void EventSubNavigationInfoItem::Describe(Fields& f) { MEMBERS(f, m_tag, m_title, priority, m_enabled, m_locked); }
void EventsSubNavigationInfo::Describe(Fields& f) { MEMBERS(f, m_subnavigationItems); }

void EventsSubNavigationInfo::Initialize()
{
    iCDNEngineJSON().GetObject(file, *this);
    std::ranges::stable_sort(m_subnavigationItems, std::greater(), &EventSubNavigationInfoItem::priority);
    Reset();
}

void EventsSubNavigationInfo::Reset()
{
    for (EventSubNavigationInfoItem& item : m_subnavigationItems) item.m_enabled = item.m_locked = false;
}

EventSubNavigationInfoItem* EventsSubNavigationInfo::GetCategory(const std::string& category)
{
    for (const std::string& tag : {category, std::string("SPECIAL")})
        if (const auto found = std::ranges::find(m_subnavigationItems, tag, &EventSubNavigationInfoItem::m_tag);
            found != m_subnavigationItems.end())
            return &*found;
    return m_subnavigationItems.empty() ? nullptr : &m_subnavigationItems.front();
}

bool EventsSubNavigationInfo::IsEnabled(const std::string& category) const
{
    return std::ranges::any_of(m_subnavigationItems, [&](const EventSubNavigationInfoItem& item) {
        return item.m_enabled && item.m_tag == category;
    });
}

static Json Played()
{
    const Result<Json> counts = Json::ParseObject(Preferences::GetText(playedKey));
    return counts ? *counts : Json::Object();
}

std::string EventsSubNavigationInfo::GetDefaultSelectedCategory() const
{
    const Json played = Played();
    const EventSubNavigationInfoItem* best = nullptr;
    for (const EventSubNavigationInfoItem& item : m_subnavigationItems)
        if (item.m_enabled && (!best || played[item.m_tag].Int() > played[best->m_tag].Int())) best = &item;
    return best ? best->m_tag : std::string();
}

void EventsSubNavigationInfo::CountPlayed(const std::string& category)
{
    Json played = Played();
    played.Set(category, played[category].Int() + 1);
    Preferences::SetText(playedKey, played.Write());
}
