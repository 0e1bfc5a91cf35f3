// Shows on the home screen the task that is nearest to its prize, and leads to the list of tasks.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Label;
class PanelMenuItemObject;
class ProgressBar;

class PanelMenuHomeNearest : public Component
{
public:
    Ref<Label> labelTask, labelProgress;
    Ref<ProgressBar> barProgress;
    Ref<PanelMenuItemObject> objPrize;

    void Describe(Fields& f) override;
    void Refresh();
    void OnButton_Select();

private:
    std::function<void()> m_openList;
};
