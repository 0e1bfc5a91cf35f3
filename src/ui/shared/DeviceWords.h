// Says something in the words of the device that the player has in his hands, on its label:
// <label><DeviceWords key="k_TAP_TO_COLLECT"/></label>
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class DeviceWords : public Component
{
public:
    std::string key; // of the text; DeviceInUse::Wording has those for each device

    void Say(const std::string& textKey);

    void OnActivated() override;
    void OnDeactivated() override { m_device = {}; }
    void Describe(Fields& f) override;

private:
    void Refresh();

    Connection m_device;
};
