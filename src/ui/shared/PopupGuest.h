// The wrestler beside a popup: the one whom the popup's layout names, or else the player's best one.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class PopupGuest : public Component
{
public:
    std::string who;       // empty: the player's best wrestler
    std::string spreading; // the wrestlers who stretch their arms too far to stand beside a popup

    void Describe(Fields& f) override;
    void OnActivated() override;
};
