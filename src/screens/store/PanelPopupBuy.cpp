#include "screens/store/PanelPopupBuy.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "ui/shared/PriceTag.h"

LISTED_COMPONENT(PanelPopupBuy);

void PanelPopupBuy::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, priceCost);
}

void PanelPopupBuy::ShowPopup(const std::string& product, const Currency& cost)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    labelTitle->SetText(product);
    priceCost->Show(cost.Type, static_cast<int64_t>(cost.Amount));
}
