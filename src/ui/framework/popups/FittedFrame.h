// Keeps a popup no higher than its lists need: it closes up around them, and what lies above and below comes nearer.
#pragma once

#include "engine/ui/widgets/ScrollView.h"

#include <vector>

class FittedFrame : public Component
{
public:
    void Describe(Fields& f) override;
    void OnStarted() override;
    void OnLateFrame() override;

private:
    int SpareRoom() const;
    void CloseUp(int units);

    std::vector<Ref<ScrollView>> m_lists; // the longest of those that show counts
    int m_closed = 0;                     // units that its layout has and that don't show
    int m_settling = 0;                   // frames
};
