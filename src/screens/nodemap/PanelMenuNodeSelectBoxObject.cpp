#include "screens/nodemap/PanelMenuNodeSelectBoxObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelMenuNodeSelectBoxObject);

void PanelMenuNodeSelectBoxObject::Describe(Fields& f) { MEMBERS(f, labelCount, objInstant, objTween, itemTween); }

void PanelMenuNodeSelectBoxObject::SetRewardBoxes(int count)
{
    labelCount->SetText(Text::Format("x{0}", count));
    objTween->SetActive(false);
    Object().SetActive(count > 0);
}

Routine PanelMenuNodeSelectBoxObject::AddRewardBox(Vec3 from, ItemInfo box, int total)
{
    constexpr float rises = 0.5f, waits = 0.25f, flies = 0.5f, small = 0.2f, height = 96.0f;
    Object().SetActive(true);
    objTween->SetActive(true);
    itemTween->InitItem(false);
    itemTween->EnableItem(box, false);
    objTween->SetPosition(from);
    objTween->SetLocalScale(Vec3(small));
    TweenScale::Begin(*objTween, rises, Vec3(1.0f), {.ease = Ease::BackOut});
    TweenPosition::Begin(*objTween, rises, objTween->LocalPosition() + Vec3(0.0f, height, 0.0f), {.ease = Ease::InOut});
    co_await Seconds(rises + waits);
    TweenScale::Begin(*objTween, flies, Vec3(small));
    TweenPosition::Begin(*objTween, flies, Vec3(0.0f), {.ease = Ease::In});
    co_await Seconds(flies);
    SetRewardBoxes(total);
}
