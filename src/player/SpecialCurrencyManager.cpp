/*
 * Keeps one slot of settings for each of six special currencies and exchanges the player's balance
 * when a currency ends or a newer one takes its place. The slots remember the terms from the last
 * update or save, so a balance is converted at its own rate even after the published table has
 * moved on. LoadData therefore has to run before CheckAndUpdateCurrencies, which compares each
 * slot with the table.
 */
#include "player/SpecialCurrencyManager.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/base/Rounding.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "player/PlayerWallet.h"
#include "services/analytics/Reports.h"

static constexpr const char* betweenSlots = "$#";
static constexpr const char* betweenFields = "%&";

using Slot = SpecialCurrencyManager::Slot;

// Leaves the results of a conversion and isActive alone, so a replaced currency's conversion can
// still be shown afterwards.
static void ApplySettings(Slot& slot, const SPECIAL_CURRENCY& published)
{
    slot.id = published.currencyId;
    slot.startTime = published.startTime;
    slot.endTime = published.endTime;
    slot.conversionRate = published.conversionRate;
    slot.target = static_cast<eCurrency>(published.convetCurrency);
    slot.name = published.currencyName;
}

/// Sends two reports. The first one identifies the currency by the number under which it was published.
static void TellOfConversion(const Slot& slot, eCurrency from)
{
    const std::string name = slot.name.empty() ? Texts::Get("k_EXPIRED_SPECIAL_CURRENCY") : slot.name;
    Reports::Record("OnSpecialCurrencyConversion", {{"id", slot.id},
                                                    {"name", name},
                                                    {"start", slot.startTime},
                                                    {"end", slot.endTime},
                                                    {"amount", slot.convertedFrom},
                                                    {"from", from}});
    Reports::Record("OnSpecialCurrencyConverted", {{"id", slot.id},
                                                   {"name", name},
                                                   {"from", slot.convertedFrom},
                                                   {"into", slot.convertedInto},
                                                   {"amount", slot.convertedTo}});
}

// Exchanges the whole balance: 10 held at a rate of 0.5 become 5 of the target currency. An empty
// balance changes nothing, so repeated checks don't report again.
static void Convert(Slot& slot, eCurrency currency, PlayerWallet& wallet)
{
    auto held = static_cast<int>(wallet.Balance(currency));
    if (held <= 0) return;
    auto amount = RoundUp(slot.conversionRate * static_cast<float>(held));
    wallet.AttemptCredit(slot.target, amount, EnumText(currency) + "To" + EnumText(slot.target));
    wallet.AttemptDebit(currency, held, EnumText(currency) + "Conversion");
    if (amount <= 0) return;
    slot.convertedFrom = held;
    slot.convertedTo = amount;
    // Target and name are copied because ApplySettings may overwrite them with those of the next
    // currency right after this.
    slot.convertedInto = slot.target;
    slot.convertedName = slot.name;
    TellOfConversion(slot, currency);
}

const SPECIAL_CURRENCY* SpecialCurrencyManager::PublishedSettings(eCurrency currency)
{
    const GameVariables& all = GameVariables::Instance();
    const SPECIAL_CURRENCY* const published[] = {&all.m_SpecialCurrency,  &all.m_Special2Currency,
                                                 &all.m_Special3Currency, &all.m_Special4Currency,
                                                 &all.m_Special5Currency, &all.m_Special6Currency};
    // Relies on the six special currencies having consecutive enum values in the order of the
    // array: the value two after Special gives place 2, m_Special3Currency.
    const int place = static_cast<int>(currency) - static_cast<int>(eCurrency::Special);
    return place >= 0 && place < std::ssize(published) ? published[place] : nullptr;
}

void SpecialCurrencyManager::CheckAndUpdateCurrencies(PlayerWallet& wallet)
{
    int64_t now = GameManager::TimeInSeconds();
    for (size_t i = 0; i < slots.size(); ++i) {
        Slot& slot = slots[i];
        const auto currency = static_cast<eCurrency>(static_cast<size_t>(eCurrency::Special) + i);
        const SPECIAL_CURRENCY& published = *PublishedSettings(currency);
        // Under the same id, changed terms are taken over first, so that a new end time or rate
        // already counts for the check below.
        if (slot.id == published.currencyId) ApplySettings(slot, published);
        bool isNewer = slot.id < published.currencyId;
        // The order matters when a currency is replaced: if the slot has id 4 and the table id 5,
        // the balance is converted at the rate of 4 before the slot takes the terms of 5.
        if (isNewer || slot.endTime < now) Convert(slot, currency, wallet);
        if (isNewer) ApplySettings(slot, published);
        slot.isActive = published.startTime <= now && now <= published.endTime;
    }
}

void Slot::Pack(PackedText& f)
{
    f(id, 0);
    f(startTime, 0);
    f(endTime, 0);
    f(conversionRate, 0.0f);
    f(target, eCurrency::Gold);
    f(name);
}

std::string SpecialCurrencyManager::Pack() const
{
    std::vector<std::string> parts;
    for (const Slot& slot : slots) parts.push_back(PackedText::Write(betweenFields, slot));
    return Text::Join(parts, betweenSlots);
}

bool SpecialCurrencyManager::LoadData(const std::string& data)
{
    bool isSound = true;
    std::vector<std::string> parts = Text::Split(Text::Trim(data), betweenSlots);
    // A part belongs to a slot by its position alone, so empty parts are skipped but still
    // counted. Slots without a part keep their values, and surplus parts are ignored.
    for (size_t i = 0; i < std::min(parts.size(), slots.size()); ++i)
        if (!parts[i].empty()) isSound &= PackedText::Read(parts[i], betweenFields, slots[i]);
    return isSound;
}
