// The player's money and energy, as the bar above the menus shows them. Gold is always visible. The other currencies
// take turns in a second place; a currency that changes is shown there at once.
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "items/kinds/eEnergyMode.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupCurrency.h"
#include "screens/frame/PanelPopupEnergyInfo.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr eCurrency softCurrencies[] = {
    eCurrency::Cash,       eCurrency::Respect, eCurrency::Special,  eCurrency::Special2, eCurrency::Special3,
    eCurrency::MatchChips, eCurrency::Hustle,  eCurrency::Special4, eCurrency::Special5, eCurrency::Special6};

PlayerWallet& Wallet() { return PlayerData::Current().m_wallet; }

}

// --- Amounts

void PanelMenuPlayer::InitTallies()
{
    auto begin = [&](eCurrency currency) {
        int64_t shown = Wallet().lastSeen.try_emplace(currency, Wallet().Balance(currency)).first->second;
        m_tallies[currency] = {.shown = static_cast<double>(shown), .total = shown};
    };
    begin(eCurrency::Gold);
    for (eCurrency currency : softCurrencies) begin(currency);
}

/// Counts a balance up or down to `total`, which takes a second, whatever the difference.
void PanelMenuPlayer::Count(eCurrency currency, int64_t total)
{
    auto tally = m_tallies.find(currency);
    if (tally == m_tallies.end() || tally->second.total == total) return;
    tally->second.total = total;
    tally->second.perSecond = static_cast<double>(total) - tally->second.shown;
    Wallet().lastSeen[currency] = total;
    if (currency != eCurrency::Gold && toggleDisplay != currency) ToggleDisplay(currency, true);
}

void PanelMenuPlayer::Advance(float seconds)
{
    bool isCounting = false;
    for (auto& [currency, tally] : m_tallies) {
        auto total = static_cast<double>(tally.total);
        if (tally.shown == total) continue;
        double next = tally.shown + tally.perSecond * static_cast<double>(seconds);
        tally.shown = tally.perSecond > 0.0 ? std::min(next, total) : std::max(next, total);
        isCounting |= tally.shown != total;
        ShowAmount(currency);
    }
    if (!isCounting)
        m_counting.reset();
    else if (!m_counting)
        m_counting.emplace();
}

/// Skips the rest of the counting, since the bar is leaving the screen.
void PanelMenuPlayer::PrepareDisablePanel(bool)
{
    constexpr float longEnough = 2.0f;
    Advance(longEnough);
}

void PanelMenuPlayer::ShowAmount(eCurrency currency)
{
    bool isGold = currency == eCurrency::Gold;
    if (!isGold && currency != toggleDisplay) return;
    const Ref<Label>& label = isGold ? labelCurrencyHard : labelCurrencySoft;
    label->SetText(Texts::Fill("{0:n0}", std::floor(m_tallies[currency].shown)));
}

void PanelMenuPlayer::OnCurrencyChange(eCurrency currency, int64_t balance, int64_t)
{
    if (displayTally) Count(currency, balance);
}

void PanelMenuPlayer::OnCurrencyToggle(eCurrency currency, int amount)
{
    auto tally = m_tallies.find(currency);
    if (tally == m_tallies.end()) return;
    PulseObject(PlaceOf(currency));
    Count(currency, std::min(tally->second.total + amount, Wallet().Balance(currency)));
}

void PanelMenuPlayer::OnToggleTally(bool tally)
{
    displayTally = tally;
    if (!tally) return;
    for (const auto& [currency, counted] : m_tallies) Count(currency, Wallet().Balance(currency));
    ShowPicture();
}

SceneObject& PanelMenuPlayer::PlaceOf(eCurrency currency) const
{
    return currency == eCurrency::Gold ? spriteCurrencyHard->Object() : spriteCurrencySoft->Object();
}

void PanelMenuPlayer::PulseObject(SceneObject& object) const
{
    constexpr float larger = 1.35f, seconds = 0.125f;
    object.SetLocalScale(Vec3(larger));
    TweenScale::Begin(object, seconds, Vec3(1.0f));
}

// --- Whose turn it is

void PanelMenuPlayer::ToggleDisplay(eCurrency currency, bool instant)
{
    constexpr float fadeSeconds = 0.2f, secondsEach = 4.0f;
    toggleDisplay = currency;
    m_untilNext = secondsEach;
    if (instant) return ShowSoftCurrency();
    TweenAlpha::Begin(*widgetCurrencySoft, fadeSeconds, 0.0f, {.then = [this] { ShowSoftCurrency(); }});
}

void PanelMenuPlayer::ShowSoftCurrency()
{
    constexpr float fadeSeconds = 0.2f;
    spriteCurrencySoft->SetSpriteName(PanelMenuItemObject::GetCurrencyIcon(toggleDisplay, true));
    ShowAmount(toggleDisplay);
    TweenAlpha::Begin(*widgetCurrencySoft, fadeSeconds, 1.0f);
}

/// Cash is always worth showing, other currencies only if the player has some.
bool PanelMenuPlayer::IsWorthShowing(eCurrency currency) const
{
    auto tally = m_tallies.find(currency);
    return currency == eCurrency::Cash || (tally != m_tallies.end() && tally->second.total > 0);
}

void PanelMenuPlayer::ShowNextCurrency(float seconds)
{
    if (m_counting || m_tallies.empty() || (m_untilNext -= seconds) > 0.0f) return;
    const eCurrency* next = std::ranges::find(softCurrencies, toggleDisplay);
    do {
        if (++next == std::end(softCurrencies)) next = std::begin(softCurrencies);
    } while (!IsWorthShowing(*next));
    ToggleDisplay(*next, *next == toggleDisplay);
}

// --- When the player can't afford something

/// Tells the player that money is missing, and where to get more. At rest: a store that takes real money; the player
/// would then also be led to the gold that is sold there.
static void ShowMissingMoney(eCurrency currency, int64_t missing)
{
    const ItemInfo info(eItemCategory::CURRENCY, static_cast<int>(currency), 0, 0, 0);
    const std::string lack = Texts::Format("k_SHORT_OF_CURRENCY", missing, PanelMenuItemObject::GetTitle(info));
    Popups::Open<PanelPopupOk>(Texts::Get("k_POP_ST_ERROR_FUNDS"), lack + "\n" + PanelMenuItemObject::GetSource(info),
                               false);
}

/// Offers gold in place of missing cash. If another currency is missing, the player is only told so.
void PanelMenuPlayer::LowCurrencyConverter(eCurrency currency, int price, int64_t missing,
                                           const PlayerWallet::Answer& answer,
                                           const PlayerWallet::Condition& stillHolds)
{
    if (currency != eCurrency::Cash) {
        answer(false);
        return ShowMissingMoney(currency, missing);
    }
    if (!Popups::Ask<PanelPopupCurrency>("", While(stillHolds, {}), currency, price, missing, answer)) answer(false);
}

// --- Energy

eEnergyMode PanelMenuPlayer::ShownEnergy()
{
    const bool isForAlliance =
        UIManager::GetStateMenu() == UIManager::MenuState::ALLIANCE && GameManager::Mode() == eGameMode::ALLIANCE_EVENT;
    return isForAlliance ? eEnergyMode::ALLIANCE_EVENTS : eEnergyMode::DEFAULT;
}

void PanelMenuPlayer::UpdateEnergy()
{
    const eEnergyMode mode = ShownEnergy();
    const ModeSpecificEnergy& energy = PlayerData::Current().m_PlayerModeEnergy.GetModeSpecificEnergy(mode);
    int left = energy.m_waitSec > 0 ? energy.m_waitSec : energy.EnergyFillingSecs();
    std::array shown{static_cast<int>(mode) + 1, energy.m_EnergyLevel, energy.m_MaxEnergyLevel, left};
    if (shown == std::exchange(m_shownEnergy, shown)) return;
    spriteEnergy->SetSpriteName(PanelMenuItemObject::GetEnergyIcon(mode));
    labelEnergy->SetText(Text::Format("{0}/{1}", energy.m_EnergyLevel, energy.m_MaxEnergyLevel));
    barEnergy->SetValue(std::min(energy.EnergyFactor(), 1.0f), false);
    labelEnergyTimer->SetText(PanelPopupEnergyInfo::TimerOf(energy));
}

void PanelMenuPlayer::OnEnergyChange(eEnergyMode mode, int, int)
{
    if (mode == ShownEnergy()) UpdateEnergy();
}

void PanelMenuPlayer::OnEnergyConsume(int cost, eEnergyMode mode)
{
    constexpr float seconds = 1.6f, fall = 90.0f;
    if (mode != ShownEnergy()) return;
    SceneObject& object = labelEnergyTween->Object();
    labelEnergyTween->SetText(Text::Format("-{0}", cost));
    labelEnergyTween->SetAlpha(1.0f);
    object.SetLocalPosition(Vec3(0.0f));
    TweenPosition::Begin(object, seconds, {0.0f, -fall, 0.0f}, {.ease = Ease::In});
    TweenAlpha::Begin(object, seconds, 0.0f);
    UpdateEnergy();
}

void PanelMenuPlayer::OnEnergyEffect(eEnergyMode mode)
{
    if (mode == ShownEnergy()) PulseObject(*widgetEnergy);
}
