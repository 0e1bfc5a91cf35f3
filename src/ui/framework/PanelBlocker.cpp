#include "ui/framework/PanelBlocker.h"

#include "engine/base/Fields.h"
#include "engine/ui/widgets/Widget.h"
#include "ui/framework/UIManager.h"

void PanelBlocker::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetBlock);
}

void PanelBlocker::InitializePanel()
{
    constexpr int overhang = 200;
    Vec4 screen = UIManager::GetRelativeSize();
    widgetBlock->SetSize(ToInt(screen.x) + overhang, ToInt(screen.y) + overhang);
    widgetBlock->ResizeTouchArea();
}

void PanelBlocker::DisableAfter(float seconds)
{
    StopAllRoutines();
    if (seconds > 0.0f && Object().IsActive())
        StartRoutine(HideLater(seconds));
    else
        Disable(true);
}

Routine PanelBlocker::HideLater(float seconds)
{
    co_await Seconds(seconds);
    Disable(true);
}
