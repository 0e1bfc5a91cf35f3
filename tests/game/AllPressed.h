// Checks that a player with a single input device can press every control on the current screen that a mouse can press,
// within a given number of presses. The presses have no effect: no price is paid, and no screen is left. TELL=1 prints
// how many presses each control took.
#pragma once

#include "game/OneDevice.h"

#include <map>
#include <string>

class AllPressed
{
public:
    /// The test fails where a control takes more than `enough` presses.
    AllPressed(std::unique_ptr<OneDevice> device, int enough) : m_device(std::move(device)), m_enough(enough) {}

    void On(const std::string& place);
    OneDevice& Device() const { return *m_device; }
    /// For each number of presses, how many controls took that many.
    const std::map<int, int>& Counts() const { return m_counts; }

private:
    void Try(const std::string& place, const Ref<TouchArea>& control);

    std::unique_ptr<OneDevice> m_device;
    int m_enough;
    std::map<int, int> m_counts;
};
