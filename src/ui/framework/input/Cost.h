// Tells that the button around it takes something from the player: Enter never chooses such a one for him.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/TouchArea.h"

#include <algorithm>
#include <string>

class Cost : public Component
{
public:
    /// Not while it says "Free".
    virtual bool IsDue() const = 0;
    /// What it takes, in words: "50 Gold".
    virtual std::string Text() const = 0;
    /// Whether whoever presses that pays.
    static bool IsDueFor(const TouchArea& area) { return !!Of(area); }
    /// What is paid there; null where that is nothing.
    static const Cost* Of(const TouchArea& area)
    {
        const auto costs = area.Object().GetAllInChildren<Cost>();
        const auto due = std::ranges::find_if(costs, &Cost::IsDue);
        return due == costs.end() ? nullptr : *due;
    }
    void OnActivated() override { Renew(); }

protected:
    /// It costs something else now.
    void Renew() const
    {
        if (auto* button = Object().GetInParents<TouchArea>()) button->Renew();
    }
};
