/*
 * Keeps a queue of notices for each panel, and runs one routine for each panel that has a queue.
 * An entry in processDic means that a routine is already at work on that panel: Add starts one
 * only when it creates the entry, and ShowAll erases the entry once its queue is empty.
 */
#include "core/components/Notification.h"

#include "core/wiring/GroupConstructor.h"
#include "engine/base/Fields.h"
#include "engine/render/Texture.h"

#include <algorithm>

void Notification::Show(const std::string& name, Content content, float seconds)
{
    if (Notification* shared = sharedInstance()) shared->Add(name, {std::move(content), seconds});
}

void Notification::Describe(Fields& f)
{
    MEMBERS(f, text, image);
    SKIPPED(f, processDic);
}

static GroupConstructor::Record* FindPanel(const Component& notification, const std::string& name)
{
    auto* group = notification.Get<GroupConstructor>();
    if (!group) return nullptr;
    auto found = std::find_if(group->m_panels.begin(), group->m_panels.end(),
                              [&](const GroupConstructor::Record& panel) { return panel.tag == name; });
    return found == group->m_panels.end() ? nullptr : &*found;
}

void Notification::Add(const std::string& name, Notice notice)
{
    // A notice is dropped, not kept for later, if this object is inactive or has no such panel.
    if (!IsActive() || !FindPanel(*this, name)) return;
    auto [notices, isNew] = processDic.try_emplace(name);
    notices->second.push_back(std::move(notice));
    if (isNew) StartRoutine(ShowAll(name));
}

Routine Notification::ShowAll(std::string name)
{
    while (!processDic[name].empty()) {
        Notice notice = processDic[name].front();
        // All panels share these two fields, so they are set right before the panel's widgets are
        // made.
        text = notice.content.text;
        image = notice.content.image;
        FindPanel(*this, name)->InstantiateTo(Object());
        co_await Seconds(notice.seconds);
        FindPanel(*this, name)->Clear();
        // The notice stays in the queue while it is visible. One that is added meanwhile finds the
        // entry and waits: of two notices of 3 seconds each, the second appears after 3 seconds.
        processDic[name].pop_front();
    }
    processDic.erase(name);
}

/// Removes all notices: while this object is inactive, their time doesn't pass.
void Notification::OnDeactivated()
{
    for (const auto& [name, notices] : processDic)
        if (auto* panel = FindPanel(*this, name)) panel->Clear();
    processDic.clear();
}
