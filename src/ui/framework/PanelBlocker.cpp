#include "ui/framework/PanelBlocker.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "engine/ui/pointer/PointerTarget.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Widget.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/input/Reach.h"

static int s_blockerHolds = 0;

static struct
{
    Ref<SceneObject> button;
    double wishedAt = 0.0; // when the player pressed a button that the panel covers, in unscaled seconds
} s_wish;

/// The surface that receives the touches instead of the buttons below.
class BlockerSurface : public Component, public PointerTarget
{
public:
    void OnClick() override
    {
        UiPointer::SetDeaf(Object(), true);
        SceneObject* below = UiPointer::ObjectAt(UiPointer::Position());
        const TouchArea* area = below ? below->Get<TouchArea>() : nullptr;
        if (area && Reach::IsReachable(*area)) PanelBlocker::RememberMissedPress(*below);
        UiPointer::SetDeaf(Object(), false);
    }
};

static void Block(bool isOn)
{
    UIManager* manager = UIManager::GetInstance();
    if (!manager || !manager->_pnlBlocker) return;
    if (isOn) {
        s_wish = {};
        manager->_pnlBlocker->Enable(true);
        // drops touches that began before the panel covered the screen
        manager->_pnlBlocker->Object().GetInChildren<TouchArea>()->Renew();
    } else
        manager->_pnlBlocker->Disable(true);
}

void PanelBlocker::RememberMissedPress(SceneObject& button) { s_wish = {button, Time::UnscaledNow()}; }
bool PanelBlocker::HasMissedPress() { return s_wish.button && s_wish.button->IsActive(); }

bool PanelBlocker::RepeatMissedPress()
{
    constexpr double stillMeant = 2.0; // seconds for which the press of a covered button is remembered
    const auto [button, wishedAt] = std::exchange(s_wish, {});
    const TouchArea* area = button && button->IsActive() ? button->Get<TouchArea>() : nullptr;
    const bool isGranted = area && Time::UnscaledNow() - wishedAt < stillMeant && Reach::IsReachable(*area);
    if (isGranted) UiPointer::Tap(*button);
    return isGranted;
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
    widgetBlock->Object().Add<BlockerSurface>();
}
