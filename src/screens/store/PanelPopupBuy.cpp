#include "screens/store/PanelPopupBuy.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "player/PlayerData.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PriceTag.h"

LISTED_COMPONENT(PanelPopupBuy);

void PanelPopupBuy::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, priceCost);
}

void PanelPopupBuy::ShowPopup(const std::string& purpose, const Currency& cost, const std::string& info)
{
    labelTitle->SetText(purpose);
    labelInfo->SetText(info);
    priceCost->Show(cost.Type, static_cast<int64_t>(cost.Amount));
}

void PanelPopupBuy::AskForGold(const std::string& purpose, const Currency& cost,
                               const std::function<bool()>& stillHolds, const std::function<void()>& onYes)
{
    if (cost.Type != eCurrency::Gold) return onYes();
    Ask(purpose, cost, Texts::Get("k_STORE_GOLD_ASK"), stillHolds, onYes);
}

void PanelPopupBuy::Ask(const std::string& purpose, const Currency& cost, const std::string& info,
                        const std::function<bool()>& stillHolds, const std::function<void()>& onYes)
{
    if (static_cast<float>(PlayerData::Current().m_wallet.Balance(cost.Type)) < cost.Amount) return onYes();
    const auto onAnswer = [onYes](const std::string&, PopupButtonClick click, PopUpBase* asked) {
        if (click == PopupButtonClick::CloseButtonClick) return; // the popup's cross only closes it
        if (click == PopupButtonClick::RightButtonClick) onYes();
        asked->ClosePopup(true);
    };
    Popups::Ask<PanelPopupBuy>("Gold", While(stillHolds, onAnswer), purpose, cost, info);
}
