// Tells that the button around it takes something from the player: Enter never chooses such a one for him.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/TouchArea.h"

#include <algorithm>

class Cost : public Component
{
public:
    /// Not while it says "Free".
    virtual bool IsDue() const = 0;
    /// Whether whoever presses that pays.
    static bool IsDueFor(const TouchArea& area)
    {
        return std::ranges::any_of(area.Object().GetAllInChildren<Cost>(), &Cost::IsDue);
    }
    void OnActivated() override { Renew(); }

protected:
    /// It costs something else now.
    void Renew() const
    {
        if (auto* button = Object().GetInParents<TouchArea>()) button->Renew();
    }
};
