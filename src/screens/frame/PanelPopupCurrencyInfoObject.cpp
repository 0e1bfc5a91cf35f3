#include "screens/frame/PanelPopupCurrencyInfoObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PanelPopupCurrencyInfoObject);

void PanelPopupCurrencyInfoObject::Describe(Fields& f)
{
    MEMBERS(f, spriteCurrency, labelName, labelAmount, &PanelPopupCurrencyInfoObject::OnButton_Select);
    SKIPPED(f, m_currency);
}

void PanelPopupCurrencyInfoObject::EnableItem(eCurrency currency)
{
    constexpr int64_t MAX_DISPLAY = 99'999'999;
    m_currency = currency;
    spriteCurrency->SetSpriteName(PanelMenuItemObject::GetCurrencyIcon(currency, false));
    labelName->SetText(PanelMenuItemObject::GetTitle(eItemCategory::CURRENCY, static_cast<int>(currency), 0));
    labelAmount->SetText(
        Texts::Fill("{0:n0}", std::min(PlayerData::Current().m_wallet.Balance(currency), MAX_DISPLAY)));
}

void PanelPopupCurrencyInfoObject::OnButton_Select()
{
    const ItemInfo info(eItemCategory::CURRENCY, static_cast<int>(m_currency), 0, 0, 0);
    PanelTooltip::AttemptShowTooltip(Object(), PanelMenuItemObject::GetDesc(info), {});
}
