#include "ui/framework/PanelBlocker.h"

#include "engine/base/Fields.h"
#include "engine/ui/widgets/Widget.h"
#include "ui/framework/UIManager.h"

static int s_blockerHolds = 0;

static void Block(bool isOn)
{
    UIManager* manager = UIManager::GetInstance();
    if (!manager || !manager->_pnlBlocker) return;
    if (isOn)
        manager->_pnlBlocker->Enable(true);
    else
        manager->_pnlBlocker->Disable(true);
}

PanelBlocker::Hold::Hold()
{
    if (s_blockerHolds++ == 0) Block(true);
}

PanelBlocker::Hold::~Hold()
{
    if (--s_blockerHolds == 0) Block(false);
}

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
