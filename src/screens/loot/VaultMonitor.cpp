#include "screens/loot/VaultMonitor.h"

#include "core/input/iOSHapticFeedback.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>
#include <array>
#include <cmath>

LISTED_COMPONENT(VaultMonitor);

// marks a tile that shows no item; -1 can't, since it is the place before the first item
static constexpr int nothing = -2;

static const std::vector<VaultMonitorEndAnim>& EndAnimations()
{
    static const auto& ends = *new std::vector<VaultMonitorEndAnim>{
        // Each way to stop: how many items still pass, in how many seconds, and which part of the way has been covered
        // at which part of that time. In this one, the reel slows down evenly.
        {7, 1.5f, {{{0.0f, 0.0f}, {0.2f, 0.49f}, {0.5f, 0.87f}, {0.75f, 0.98f}, {1.0f, 1.0f}}}},
        // the reel slows down early, so that it creeps past the last items
        {11, 2.6f, {{{0.0f, 0.0f}, {0.15f, 0.5f}, {0.4f, 0.86f}, {0.7f, 0.97f}, {1.0f, 1.0f}}}},
        // the reel goes a little too far, and comes back
        {8, 2.0f, {{{0.0f, 0.0f}, {0.25f, 0.6f}, {0.6f, 1.0f}, {0.72f, 1.045f}, {1.0f, 1.0f}}}},
        // the reel almost stops before the last item, and moves on to it late
        {7, 2.3f, {{{0.0f, 0.0f}, {0.25f, 0.62f}, {0.6f, 0.9f}, {0.8f, 0.925f}, {1.0f, 1.0f}}}}};
    return ends;
}

void VaultMonitor::Describe(Fields& f)
{
    MEMBERS(f, item0, item1, item2, objHighlight);
    SKIPPED(f, itemOrder, m_place, itemScrollSpeed, m_shown, _spinActive, _stopActive, m_end, m_stopFrom, m_stopAt,
            m_stopTime);
}

void VaultMonitor::LoadMonitor(const std::vector<ItemInfo>& order)
{
    if (order.empty()) return;
    itemOrder = order;
    // Repeats a short list until it is longer than the way on which the reel stops. StopScreen puts the real prize at
    // the end of that way, which must not be visible yet.
    const int longest = std::ranges::max(EndAnimations(), {}, &VaultMonitorEndAnim::Count).Count + 3;
    for (size_t i = 0; std::ssize(itemOrder) < longest; ++i) itemOrder.push_back(itemOrder[i]);
    m_place = 0.0f;
    m_shown.assign(3, nothing);
    _spinActive = _stopActive = false;
    objHighlight->SetActive(false);
    for (const auto& item : {item0, item1, item2}) item->ToggleInput(false); // a click anywhere stops the reel
    Show();
}

void VaultMonitor::SpinScreen()
{
    itemScrollSpeed = 0.0f;
    _spinActive = true;
    _stopActive = false;
    objHighlight->SetActive(false);
}

/// Lets the reel stop some items further on, where the reward replaces an item that isn't visible yet. If the reward
/// already comes right after that place, the reel stops there. Returns the seconds until it stands still.
float VaultMonitor::StopScreen(const ItemInfo& reward)
{
    if (itemOrder.empty()) return 0.0f;
    m_end = &EndAnimations()[static_cast<size_t>(Random::Range(0, static_cast<int>(EndAnimations().size())))];
    int stop = static_cast<int>(std::ceil(m_place)) + m_end->Count;
    const auto at = [this](int place) -> ItemInfo& { return itemOrder[static_cast<size_t>(place) % itemOrder.size()]; };
    if (at(stop + 1).Id() == reward.Id()) ++stop;
    at(stop) = reward;
    m_shown.assign(3, nothing);
    m_stopFrom = m_place;
    m_stopAt = static_cast<float>(stop);
    m_stopTime = 0.0f;
    _stopActive = _spinActive = true;
    return m_end->Time;
}

void VaultMonitor::OnFrame()
{
    constexpr float fastest = 9.0f, gathersSpeed = 14.0f; // items per second, and items per second squared
    constexpr float rests = 0.4f;
    if (!_spinActive) return;
    const float step = Time::UnscaledDelta();
    if (!_stopActive) {
        itemScrollSpeed = std::min(itemScrollSpeed + gathersSpeed * step, fastest);
        m_place += itemScrollSpeed * step;
    } else {
        m_stopTime += step;
        m_place = m_stopFrom + (m_stopAt - m_stopFrom) * m_end->Way.At(m_stopTime / m_end->Time);
        objHighlight->SetActive(m_stopTime >= m_end->Time);
        _spinActive = m_stopTime < m_end->Time + rests;
    }
    Show();
}

void VaultMonitor::Show()
{
    // distance between two items, in units of the layout; three items always fill the reel
    constexpr float apart = 268.0f;
    const std::array items{&*item0, &*item1, &*item2};
    const int middle = static_cast<int>(std::round(m_place));
    for (int i = middle - 1; i <= middle + 1; ++i) {
        const auto tile = static_cast<size_t>((i + 3) % 3);
        if (std::exchange(m_shown[tile], i) != i) {
            const auto count = static_cast<int>(itemOrder.size());
            items[tile]->EnableItem(itemOrder[static_cast<size_t>((i + count) % count)], false);
            items[tile]->Object().SetLayer(Object().Layer(), true);
            if (_spinActive) iOSHapticFeedback::Trigger(HapticType::SelectionChange);
        }
        items[tile]->Object().SetLocalX((static_cast<float>(i) - m_place) * apart);
    }
}
