// Shows a text on its object's label, worded for the player's present input device: <label><DeviceWords
// key="k_TAP_TO_COLLECT"/></label>
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class DeviceWords : public Component
{
public:
    std::string key; // key of the text; DeviceInUse::TextForDevice finds the variant for each device

    void SetTextKey(const std::string& textKey);

    void OnActivated() override;
    void OnDeactivated() override { m_device = {}; }
    void Describe(Fields& f) override;

private:
    void Refresh();

    Connection m_device;
};
