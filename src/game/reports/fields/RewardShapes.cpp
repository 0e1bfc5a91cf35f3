/*
 * Turns a report into analytics events and sends them. Each shape at the end pairs the values it
 * reads with a function that fills in fields by their position, in a copy of the event that the
 * report's row has begun. Money in a list of rewards goes through `SendEach`, the money of a fight
 * through `SendFight`, and both end in `Send`, which adds the money last. Thanks to the copies,
 * one report can give several events that start from the same fields. Positions count from 0 and
 * must match the row.
 */
#include "game/reports/fields/RewardShapes.h"

#include "fight/episodes/EpisodeNode.h"
#include "game/GameManager.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/ItemFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/kinds/eCurrency.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>
#include <functional>

using Reports::Report;

/// Whether the reward is a currency of the wallet.
static bool IsCurrency(const RewardItem& item)
{
    // For other categories this number isn't a currency; the check of the category then makes the
    // result false.
    const auto currency = static_cast<eCurrency>(item.m_subType1);
    return item.m_ItemCategory == eItemCategory::CURRENCY && currency != eCurrency::InApp &&
           currency != eCurrency::Reward;
}

static void Send(QVAEvent event, int currency, int64_t amount, int64_t alsoComing = 0)
{
    QVA::PutMoney(event, currency, amount, alsoComing);
    event.Send();
}

// Null in every mode except PVE_EVENT, which `TeamOfEvent` takes as no need for a team. The
// pointer owns nothing, so it is used only while sending and never stored.
static const EventData* EventPlayed()
{
    return GameManager::Mode() == eGameMode::PVE_EVENT ? EventManager::Current().CurrentEvent().get() : nullptr;
}

void RewardShapes::SendList(QVAEvent event, const char* name, const std::vector<std::string>& list)
{
    if (list.empty()) return;
    // The event is a copy, so `SendInThree` can pass the same one three times without names and
    // fields piling up. One field and a list of three texts give five fields, counting the empty
    // one.
    event.name += name;
    event.fields.insert(event.fields.end(), list.begin(), list.end());
    event.fields.emplace_back(); // an empty last field, since a semicolon follows each list
    event.Send();
}

static void SendInThree(const Report& report)
{
    const EventData* played = EventPlayed();
    const auto& rewards = report.Get<QVA::Items>("rewards");
    RewardShapes::SendList(report.event, "Reward_Others", QVA::GetParamList_RewardOthers(rewards, played));
    RewardShapes::SendList(report.event, "Level_Up_Rewards", QVA::GetParamList_RewardLvlUp(rewards, played));
    RewardShapes::SendList(report.event, "Rank_Up_Rewards", QVA::GetParamList_RewardRankUp(rewards, played));
}

std::string RewardShapes::TeamOfEvent()
{
    const EventData* played = EventPlayed();
    return played && played->m_isTeamSelect ? QVA::GetTeamSelectString() : "";
}

// --- One event for each money

using Adds = std::function<void(QVAEvent&, const RewardItem&)>;

/// Sends one analytics event for each reward that `isTold` accepts. False if there is none.
static bool SendEach(const Report& report, bool (*isTold)(const RewardItem&), const Adds& add = {})
{
    // The row must have filled at least eleven fields, since position 10 is written without a
    // check.
    constexpr size_t source = 10;
    bool isAny = false;
    for (const RewardItem& item : report.Get<QVA::Items>("rewards")) {
        if (!isTold(item)) continue;
        QVAEvent event = report.event;
        event.fields[source] = "Source";
        // Runs before the money is added, so `add` finds the fields at the positions that the row
        // gave them.
        if (add) add(event, item);
        Send(event, item.m_subType1, item.m_quantity);
        isAny = true;
    }
    return isAny;
}

static void AddName(QVAEvent& event, const RewardItem& item)
{
    event.fields[1] = QVA::GetCurrencyName(item.m_subType1);
}

/// Adds the name of the reward's currency, except to reports of the main story.
static void AddNameOnTour(QVAEvent& event, const RewardItem& item)
{
    // The row decides: a name left empty gets the currency's name, a filled one keeps its text.
    if (event.fields[1].empty()) AddName(event, item);
}

/// Sends one analytics event for each amount of Gold or Cash. If the rewards contain no currency at all, sends one
/// without any.
static void SendForEachMoney(const Report& report)
{
    const bool hasCurrency = std::ranges::any_of(report.Get<QVA::Items>("rewards"), [](const RewardItem& item) {
        return item.m_ItemCategory == eItemCategory::CURRENCY;
    });
    // A reward of 500 Gold and one of 20 Cash give two events, and items alone give one without
    // money. Currencies other than Gold and Cash give none, because `hasCurrency` is then true.
    if (!SendEach(report, QVA::IsCoin, AddNameOnTour) && !hasCurrency) report.event.Send();
}

static void SendOfEventEnd(const Report& report)
{
    constexpr size_t team = 8;
    const Adds add = [](QVAEvent& event, const RewardItem& item) {
        AddName(event, item);
        event.fields[team] = RewardShapes::TeamOfEvent();
    };
    if (!SendEach(report, QVA::IsCoin, add)) report.event.Send();
}

// The filter and the blank are template arguments, so that each combination is a function of the
// report alone, like the others that the shapes use.
template <bool (*isTold)(const RewardItem&), bool hasBlank = false> static void SendPaid(const Report& report)
{
    if (SendEach(report, isTold)) return;
    QVAEvent event = report.event;
    if (hasBlank) event.name += ' ';
    event.Send();
}

/// Reports the money that a fight brings. It isn't paid yet, so it is added to the reported balance.
static void SendFight(QVAEvent event, const Report& report, size_t sourceAt)
{
    const int64_t gold = report.Find("gold")->Number(), cash = report.Find("cash")->Number();
    // Without money the event leaves before the resize and gets no source field.
    if (gold <= 0 && cash <= 0) return event.Send();
    // Only ever lengthens the fields, so that `sourceAt` exists; fields behind it stay.
    event.fields.resize(std::max(event.fields.size(), sourceAt + 1));
    event.fields[sourceAt] = "Source";
    // The amount is passed twice, as the sum to report and as money still to come. With 300 gold
    // and no cash, a single event reports 300 and a balance that already includes them.
    if (gold > 0) Send(event, static_cast<int>(eCurrency::Gold), gold, gold);
    if (cash > 0) Send(event, static_cast<int>(eCurrency::Cash), cash, cash);
}

// The position just past the last field makes `SendFight` append the source.
static void SendOfFight(const Report& report) { SendFight(report.event, report, report.event.fields.size()); }

static void SendOfTourFight(const Report& report)
{
    constexpr size_t source = 11;
    QVAEvent event = report.event;
    // Without a win, only fields 0 to 10 stay, and `SendFight` creates field 11 anew if there is
    // money.
    if (event.fields[4] != "Win") event.fields.resize(source);
    SendFight(std::move(event), report, source);
}

static void SendOfEventFight(const Report& report)
{
    constexpr size_t source = 10, partners = 11, matchTime = 17, winBy = 18;
    QVAEvent event = report.event;
    if (event.fields[4] != "Win") {
        // Emptied, not removed, so that later fields keep their positions. This covers 11 to 16;
        // the match time at 17 stays, and 18 is emptied separately. The row must therefore have at
        // least 19 fields.
        std::fill(event.fields.begin() + partners, event.fields.begin() + matchTime, std::string());
        event.fields[winBy].clear();
    }
    SendFight(std::move(event), report, source);
}

/// Reports the reward of a node. `isPaid` tells whether it has been paid already.
template <bool isPaid> static void SendOfNode(const Report& report)
{
    const std::vector<RewardItem>& rewards = report.Get<EpisodeNode>("node").m_nodeReward.m_ItemList;
    // Only the first reward counts: if an item comes first and gold second, the event goes out
    // unchanged.
    if (rewards.empty() || !QVA::IsCoin(rewards.front())) return report.event.Send();
    QVAEvent event = report.event;
    // Replaces the last field's text instead of adding a field, so the row must end with a field
    // kept for the source.
    event.fields.back() = "Source";
    const int amount = rewards.front().m_quantity;
    Send(event, rewards.front().m_subType1, amount, isPaid ? amount : 0);
}

void RewardShapes::InsertTeam(QVAEvent& event)
{
    Team* team = PlayerData::Current().m_teamSystem->GetTeam(GameManager::Mode());
    std::vector<std::string> places;
    // Without a team the loop doesn't run, and no fields are inserted.
    for (int i = 0; team && i < team->Count(); ++i) {
        const CharacterDetails* who = team->GetCharacterForSlot(i);
        places.push_back(!team->IsSlotUnlocked(i) ? "Locked" : who ? QVA::GetCharacterInfo(*who) : "Empty");
    }
    // With a team of three, the fields "A", "B" become "A", the three places, "B". The event must
    // already have its first field.
    event.fields.insert(event.fields.begin() + 1, places.begin(), places.end());
}

static void SendWithTeam(const Report& report)
{
    QVAEvent event = report.event;
    RewardShapes::InsertTeam(event);
    event.Send();
}

// In each shape, the text names the values that the function looks up in the report, so the two
// must change together.
const Reports::Shape RewardShapes::inThree{"rewards", SendInThree};
const Reports::Shape RewardShapes::forEachMoney{"rewards", SendForEachMoney};
const Reports::Shape RewardShapes::ofEventEnd{"rewards", SendOfEventEnd};
const Reports::Shape RewardShapes::forEachCurrency{"rewards", SendPaid<IsCurrency>};
const Reports::Shape RewardShapes::forEachCurrencyOrBlank{"rewards", SendPaid<IsCurrency, true>};
const Reports::Shape RewardShapes::forGoldAndCash{"rewards", SendPaid<QVA::IsCoin>};
const Reports::Shape RewardShapes::forGoldAndCashOrBlank{"rewards", SendPaid<QVA::IsCoin, true>};
const Reports::Shape RewardShapes::ofFight{"gold, cash", SendOfFight};
const Reports::Shape RewardShapes::ofTourFight{"gold, cash", SendOfTourFight};
const Reports::Shape RewardShapes::ofEventFight{"gold, cash", SendOfEventFight};
const Reports::Shape RewardShapes::ofNode{"node", SendOfNode<false>};
const Reports::Shape RewardShapes::ofStoryNode{"node", SendOfNode<true>};
const Reports::Shape RewardShapes::withTeam{"", SendWithTeam};
