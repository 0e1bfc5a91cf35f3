// The categories of events: a tab for each that has any. Their list is a table, which a server may replace.
#pragma once

#include <string>
#include <vector>

class Fields;

struct EventSubNavigationInfoItem
{
    std::string m_tag;      // the events' category
    std::string m_title;    // key of a text
    int priority = 0;       // the highest stands first
    bool m_enabled = false; // it has events
    bool m_locked = false;  // none of them can be entered yet

    void Describe(Fields& f);
};

class EventsSubNavigationInfo
{
public:
    std::vector<EventSubNavigationInfoItem> m_subnavigationItems;

    void Initialize();
    /// No category has events.
    void Reset();
    /// Where none has that tag, "SPECIAL" takes its events; without that, the first one. Null without any.
    EventSubNavigationInfoItem* GetCategory(const std::string& category);
    /// Of those with events, the one that the player has entered most often, or else the first.
    std::string GetDefaultSelectedCategory() const;
    bool IsEnabled(const std::string& category) const;
    /// The player has entered one of its events.
    static void CountPlayed(const std::string& category);

    void Describe(Fields& f);
};
