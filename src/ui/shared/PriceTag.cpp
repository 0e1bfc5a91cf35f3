#include "ui/shared/PriceTag.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"
#include "player/PlayerData.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <utility>

LISTED_COMPONENT(PriceTag);

void PriceTag::Describe(Fields& f)
{
    MEMBERS(f, spriteCurrency, labelPrice);
    SKIPPED(f, m_isDue, m_currency);
}

std::string PriceTag::Text() const
{
    const std::string currency =
        PanelMenuItemObject::GetTitle(eItemCategory::CURRENCY, static_cast<int>(m_currency), -1);
    return m_currency == eCurrency::None ? labelPrice->Text() : labelPrice->Text() + " " + currency;
}

/// Shows or hides the currency's picture, and moves the amount so that both stand in the middle.
void PriceTag::ShowCoin(bool isShown)
{
    constexpr float room = 62.0f;
    spriteCurrency->Object().SetActive(isShown);
    labelPrice->Object().SetLocalPosition({isShown ? room * 0.5f : 0.0f, 0.0f, 0.0f});
}

void PriceTag::Show(eCurrency currency, int64_t amount)
{
    Show(currency, amount, PlayerData::Exists() ? PlayerData::Current().m_wallet.Balance(currency) : amount);
}

void PriceTag::Show(eCurrency currency, int64_t amount, int64_t balance)
{
    constexpr Color tooMuch{1.0f, 0.72f, 0.66f, 1.0f};
    if (!std::exchange(m_isDue, amount > 0) && m_isDue) Renew();
    m_currency = currency;
    ShowCoin(m_isDue);
    spriteCurrency->SetSpriteName(PanelMenuItemObject::GetCurrencyIcon(currency, true));
    labelPrice->SetText(amount > 0 ? Texts::Fill("{0:n0}", amount) : Texts::Get("k_FREE"));
    labelPrice->SetColor(balance >= amount ? Color{} : tooMuch);
    ColourButton(balance >= amount);
}

/// Makes a green button around the price grey while the player can't pay: on green, a red price can't be read.
void PriceTag::ColourButton(bool canPay)
{
    const char *green = "ButtonGreen", *grey = "ButtonDisabled";
    Button* button = Object().GetInParents<Button>();
    if (!button || !button->plate || button->normalSprite != (canPay ? grey : green)) return;
    button->normalSprite = canPay ? green : grey;
    button->pressedSprite = button->normalSprite + "Pressed";
    if (button->GetLook() != Button::Look::Disabled) button->plate->SetSpriteName(button->normalSprite);
}

void PriceTag::Show(const std::string& price)
{
    m_isDue = true;
    m_currency = eCurrency::None;
    ShowCoin(false);
    labelPrice->SetText(price);
    labelPrice->SetColor({});
    ColourButton(true);
}
