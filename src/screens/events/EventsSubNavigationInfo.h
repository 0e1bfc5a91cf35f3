// The categories of events, each of which has a tab if it has any events. The list is a table that a server may
// replace.
#pragma once

#include <string>
#include <vector>

class Fields;

struct EventSubNavigationInfoItem
{
    std::string m_tag;      // the category's name in the events' data
    std::string m_title;    // key of the category's title in the texts
    int priority = 0;       // the category with the highest priority comes first
    bool m_enabled = false; // whether there are events of this category
    bool m_locked = false;  // whether none of the category's events can be entered yet

    void Describe(Fields& f);
};

class EventsSubNavigationInfo
{
public:
    std::vector<EventSubNavigationInfoItem> m_subnavigationItems;

    void Initialize();
    /// Marks all categories as empty.
    void Reset();
    /// Returns the category with this name, or else "SPECIAL", or else the first one. Null if there are no categories.
    EventSubNavigationInfoItem* GetCategory(const std::string& category);
    /// Returns the category whose events the player has entered most often, or else the first category.
    std::string GetDefaultSelectedCategory() const;
    bool IsEnabled(const std::string& category) const;
    /// Counts that the player has entered an event of this category.
    static void CountPlayed(const std::string& category);

    void Describe(Fields& f);
};
