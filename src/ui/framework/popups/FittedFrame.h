// Makes a popup only as high as its lists need, and moves the parts above and below them closer together.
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
    void RemoveGapOfHiddenLines(int units);

    std::vector<Ref<ScrollView>> m_lists; // the visible lists, of which the longest decides the popup's height
    int m_closed = 0;                     // units by which the popup's height is less than in its layout
    int m_settling = 0;                   // frames until the lists have their final size
};
