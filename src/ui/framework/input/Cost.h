// Marks the button to which it belongs as costing the player something. The Enter key never chooses such a button by
// itself.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/TouchArea.h"

#include <algorithm>
#include <string>

class Cost : public Component
{
public:
    /// Whether there is a price now; false while the button says "Free".
    virtual bool IsDue() const = 0;
    /// The price in words, such as "50 Gold".
    virtual std::string Text() const = 0;
    /// Whether a press on this area costs something.
    static bool IsDueFor(const TouchArea& area) { return !!PriceOf(area); }
    /// The price of a press on this area; null if it is free.
    static const Cost* PriceOf(const TouchArea& area)
    {
        const auto costs = area.Object().GetAllInChildren<Cost>();
        const auto due = std::ranges::find_if(costs, &Cost::IsDue);
        return due == costs.end() ? nullptr : *due;
    }
    void OnActivated() override { Renew(); }

protected:
    /// Must be called when the price changes. Touches on the button that have already begun are dropped, since the
    /// player hasn't seen the new price.
    void Renew() const
    {
        if (auto* button = Object().GetInParents<TouchArea>()) button->Renew();
    }
};
