#include "services/platform/NativeToast.h"

#include "engine/base/Fields.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/tweens/Tweens.h"
#include "engine/ui/widgets/Label.h"

#include <algorithm>

void NativeToast::Describe(Fields& f) { MEMBERS(f, plate, labelMessage); }

void NativeToast::Show(const std::string& message, float seconds)
{
    SceneObject& screen = UiRoot::Get().Object();
    if (auto* shown = screen.GetInChildren<NativeToast>()) shown->Object().DestroyNow();
    auto toast = Templates::Make<NativeToast>("Native/NativeToast", screen);
    toast->labelMessage->SetText(message);
    toast->plate->SetWidth(std::min(1200, static_cast<int>(toast->labelMessage->PrintedSize().x) + 80));
    TweenAlpha::Begin(toast->Object(), 0.3f, 0.0f, {.delay = seconds, .then = [toast] { toast->Object().Destroy(); }});
}
