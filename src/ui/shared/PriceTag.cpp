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
    SKIPPED(f, m_isDue, m_currency, m_wallet);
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

/// Also follows the player's money from now on: what is earned meanwhile may be enough.
void PriceTag::Show(eCurrency currency, int64_t amount)
{
    Show(currency, amount, PlayerData::Exists() ? PlayerData::Current().m_wallet.Balance(currency) : amount);
    if (!m_isDue) return;
    m_wallet = PlayerWallet::OnCurrencyChangeEvent.Connect([this, amount](eCurrency changed, int64_t, int64_t) {
        if (changed == m_currency) ShowWhetherPaid(PlayerData::Current().m_wallet.Balance(changed) >= amount);
    });
}

void PriceTag::Show(eCurrency currency, int64_t amount, int64_t balance)
{
    if (!std::exchange(m_isDue, amount > 0) && m_isDue) Renew();
    m_currency = currency;
    m_wallet = {};
    ShowCoin(m_isDue);
    spriteCurrency->SetSpriteName(PanelMenuItemObject::GetCurrencyIcon(currency, true));
    labelPrice->SetText(amount > 0 ? Texts::Fill("{0:n0}", amount) : Texts::Get("k_FREE"));
    ShowWhetherPaid(!m_isDue || balance >= amount);
}

/// Shows whether the money is enough. If it isn't, a green button around the price turns grey, too: on green, a red
/// price can't be read.
void PriceTag::ShowWhetherPaid(bool isEnough)
{
    constexpr Color tooMuch{1.0f, 0.72f, 0.66f, 1.0f}, dark{0.55f, 0.55f, 0.55f, 1.0f};
    labelPrice->SetColor(isEnough ? Color{} : tooMuch);
    const Button* button = Object().GetInParents<Button>();
    if (!button || !button->plate || button->normalSprite != "ButtonGreen") return;
    // a button that is disabled sees to its colour itself
    if (!isEnough || button->GetLook() != Button::Look::Disabled) button->plate->SetGrey(!isEnough);
    button->plate->SetColor(isEnough ? Color{} : dark);
}

void PriceTag::Show(const std::string& price)
{
    m_isDue = true;
    m_currency = eCurrency::None;
    ShowCoin(false);
    m_wallet = {};
    labelPrice->SetText(price);
    ShowWhetherPaid(true);
}
