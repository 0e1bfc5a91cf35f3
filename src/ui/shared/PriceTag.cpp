#include "ui/shared/PriceTag.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "player/PlayerData.h"
#include "ui/shared/PanelMenuItemObject.h"

LISTED_COMPONENT(PriceTag);

void PriceTag::Describe(Fields& f)
{
    MEMBERS(f, spriteCurrency, labelPrice);
    SKIPPED(f, m_isDue);
}

void PriceTag::Show(eCurrency currency, int64_t amount)
{
    constexpr Color tooMuch{1.0f, 0.72f, 0.66f, 1.0f}; // prices stand on green buttons
    bool isAffordable = !PlayerData::Exists() || PlayerData::Current().m_wallet.Balance(currency) >= amount;
    m_isDue = amount > 0;
    spriteCurrency->Object().SetActive(m_isDue);
    spriteCurrency->SetSpriteName(PanelMenuItemObject::GetCurrencyIcon(currency, true));
    labelPrice->SetText(amount > 0 ? Texts::Fill("{0:n0}", amount) : Texts::Get("k_FREE"));
    labelPrice->SetColor(isAffordable ? Color{} : tooMuch);
}

void PriceTag::Show(const std::string& price)
{
    m_isDue = true;
    spriteCurrency->Object().SetActive(false);
    labelPrice->SetText(price);
    labelPrice->SetColor({});
}
