/*
 * Works through a saved queue of requests to the servers, one at a time and from the front. Send
 * takes the price and AddRequest appends the request; SaveAndSendNext then writes the save, and
 * only after that does SendFirst ask the servers. Their reply reaches End, which removes the front
 * request or, without a clear answer, moves it to the back and starts a timer. m_isAsking stays
 * set from the write until End, so that a single request is under way.
 */
#include "online/KeptRequests.h"

#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/net/MainThread.h"
#include "engine/scene/UnscaledWait.h"
#include "game/GameManager.h"
#include "online/AsyncMatchMaking.h"
#include "player/PlayerData.h"
#include "player/save/KeptSave.h"
#include "player/save/PlayerSaveData.h"
#include "services/platform/Device.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;
using Message = const std::string&;

// The same sections are marked and written wherever the queue changes, so that the wallet goes
// into the save along with the requests that it has paid for.
static constexpr eSave sections = eSave::WALLET | eSave::ALLIANCE;

// The key is part of the tag, so that the replies to two requests of the same kind can be told
// apart.
static std::string TagOf(const KeptRequest& request)
{
    const std::string prefix = request.kind == KeptRequest::Kind::Gift ? StringIdentifier::GIFTING_ITEM_TAG : "";
    return prefix + EnumText(request.kind) + "`" + request.key;
}

void KeptRequest::Describe(Fields& f) { MEMBERS(f, kind, price, what, key); }
void KeptRequests::Describe(Fields& f) { SKIPPED(f, m_isAsking, m_isLate, m_askingAgain, m_listening); }

// --- Saves

Json KeptRequests::Pack() { return ToJson(m_waiting); }

// Replaces the whole queue. It is emptied first, so that requests from the save loaded before
// can't mix with those of this one.
bool KeptRequests::Load(const Json& saved)
{
    m_waiting.clear();
    return static_cast<bool>(FromJson(saved, m_waiting));
}

// --- Paying and noting

bool KeptRequests::IsWaiting(KeptRequest::Kind kind)
{
    return std::ranges::count(m_waiting, kind, &KeptRequest::kind) > 0;
}

// Takes a price of several currencies completely or not at all: with 60 gold and 10 cash, a price
// of 50 gold and 20 cash calls back with false, and nothing is debited. A price in one currency
// that the balance doesn't cover is left to AttemptDebit and its callback. A request without a
// price counts as payable and is queued at once.
void KeptRequests::Send(KeptRequest request, const std::function<void(bool isPaid)>& callback)
{
    PlayerWallet& wallet = PlayerData::Current().m_wallet;
    const bool canPay = std::ranges::all_of(
        request.price, [&](const auto& part) { return part.second >= 0 && wallet.Balance(part.first) >= part.second; });
    if (!m_instance || !Backend::IsInitialized() || (!canPay && request.price.size() > 1)) return callback(false);
    const std::string sink = EnumText(request.kind);
    if (canPay) {
        for (const auto& [currency, amount] : request.price) wallet.AttemptDebit(currency, amount, sink);
        AddRequest(std::move(request));
        return callback(true);
    }
    // The price has exactly one entry here, since an empty one passes the check above and a longer
    // one has already been turned down.
    const auto [currency, amount] = *request.price.begin();
    // Captures copies, because the callback may run after Send has returned and its parameters are
    // gone.
    wallet.AttemptDebit(currency, amount, sink, [request, callback](bool isPaid) {
        if (isPaid) AddRequest(request);
        callback(isPaid);
    });
}

void KeptRequests::AddRequest(KeptRequest request)
{
    // The key is made once, before the first save, and stays the same each time the request is
    // sent again. A new key for each attempt would make a repetition look like another request.
    request.key = Device::NewId();
    // Has to go to the end: the front one may be under way, and End takes whatever is in front as
    // the request that was answered.
    m_waiting.push_back(std::move(request));
    // marks the save's sections as changed here, so that the request and its payment are saved in the same write
    PlayerSaveData::MarkDirty(sections);
    // the request is saved and sent a moment later, after everything else that belongs to the payment
    if (m_instance) MainThread::Post(m_instance, [] { m_instance->SaveAndSendNext(); });
}

// Can be called at any time, as it returns at once if nothing waits, if a request is under way or
// if the game is still starting. Whatever is skipped here is picked up by a later call from End,
// the timer or the end of the start.
void KeptRequests::SaveAndSendNext()
{
    if (m_waiting.empty() || m_isAsking || !GameManager::IsInitializationComplete()) return;
    // Set before the write, so that a call during the write doesn't start a second one.
    m_isAsking = true;
    // If the write fails, nothing is sent; the request is treated like one without an answer and
    // tried again later.
    KeptSave::Write(*this, sections, [this](bool isKept) { isKept ? SendFirst() : End({Outcome::Unknown}); });
}

// --- Sending

void KeptRequests::OnCreated()
{
    m_instance = this;
    // Requests from an earlier start wait for this event, since SaveAndSendNext does nothing
    // before the start is complete.
    m_listening.Add(GameManager::OnGameInitializationCompleted, this, &KeptRequests::SaveAndSendNext);
}

void KeptRequests::SendFirst()
{
    Backend* backend = Backend::IsInitialized() ? Backend::Instance() : nullptr;
    if (!backend) return End({Outcome::Unknown});
    const KeptRequest request = m_waiting.front();
    const auto what = [&request](const char* name) { return ClanWrite::TextAt(request.what, name); };
    // Shared by the two handlers below: refuse fills it in, and fail passes it to End. If refuse
    // has not run by then, or the error was unclear, it still says Unknown, and the request is
    // asked again instead of refunded.
    const auto answer = std::make_shared<Answer>(Answer{.outcome = Outcome::Unknown});
    const auto refuse = [answer](int code, Message message, const auto&... extra) {
        // true after errors that don't tell whether the request was carried out
        const bool isUnknown = message == "E_SERVER_ERROR" || message == "E_MAINTENANCE";
        if (!isUnknown) *answer = {Outcome::Refused, code, message, extra...};
    };
    const auto end = Bind(this, [this, key = request.key](const Answer& its) {
        // does nothing if another save was loaded since the request
        if (!m_waiting.empty() && m_waiting.front().key == key) End(its);
    });
    const auto succeed = [end](const auto&...) { end(Answer{Outcome::Done}); };
    const auto fail = [end, answer] { end(*answer); };
    const ReplyTag tag = TagOf(request);
    switch (request.kind) {
    case KeptRequest::Kind::CreateClan: {
        const auto clan = Backend::PlayersClan();
        // the alliance exists already, and only the answer was lost
        if (clan && clan->name == what("name")) return End({Outcome::Done});
        return backend->clans.CreateClan(ToJson(request.what),
                                         tag.Either(Backend::OnCreateClanSuccessEvent, succeed, fail)
                                             .When(Backend::OnCreateClanFailureEvent, refuse),
                                         request.key);
    }
    case KeptRequest::Kind::Gift: {
        // loads the servers' catalogue of items first, if that wasn't done at the start
        if (!backend->globalInv->isKnown) {
            // Doesn't wait for the catalogue. Unknown puts the gift at the back of the queue, and
            // a later attempt finds the catalogue if it has arrived.
            backend->LoadGlobalInventory({});
            return End({Outcome::Unknown});
        }
        // A quantity that is missing or unreadable counts as 1.
        const auto item = backend->globalInv->CreateItem(what("item"), Text::ToInt64(what("quantity")).value_or(1));
        if (!item || what("to").empty()) return End({Outcome::Refused, 0, "E_NO_ITEM"});
        return backend->TransferItemGlobalToUserInventory(
            *item, *QV_User::Create(what("to")),
            tag.Either(Backend::OnUserInventoryCreditedEvent, succeed, fail)
                .When(Backend::OnUserInventroyCreditFailureEvent, refuse),
            request.key);
    }
    case KeptRequest::Kind::Donation: {
        const std::string clan = what("clan");
        // Everything in the request except "clan" is taken as a currency: "clan" = "c7" and
        // "currency_1" = "50" credit 50.0 of currency_1 to c7. An unreadable amount counts as 0.
        OrderedMap<std::string, double> currencies;
        for (const auto& [name, amount] : request.what)
            if (name != "clan") currencies[name] = Text::ToDouble(amount).value_or(0.0);
        return backend->clanData.CreditClanWallet(clan, currencies,
                                                  tag.Either(Backend::OnClanWalletCreditSuccessEvent, succeed, fail)
                                                      .When(Backend::OnClanWalletCreditFailureEvent, refuse),
                                                  request.key);
    }
    case KeptRequest::Kind::Match:
        return AsyncMatchMaking::SendSession({.opponent = what("to"),
                                              .mode = eVersusMode::RIVALS,
                                              .isWon = !what("isWon").empty(),
                                              .respect = Text::ToInt(what("respect")).value_or(0),
                                              .bestCharacter = what("best"),
                                              .revengeSession = what("answers")},
                                             tag.Either(Backend::OnSendSessionSuccessEvent, succeed, fail)
                                                 .When(Backend::OnSendSessionFailureEvent, refuse),
                                             request.key);
    default:
        // Refuses kinds without a case, such as None, so that they leave the queue and their price
        // is returned instead of being tried forever.
        End({Outcome::Refused, 0, "E_NO_KIND"});
    }
}

// Finishes the attempt for the front request. Unknown turns a queue of A, B, C into B, C, A and
// lets the timer continue; Done and Refused remove A and go on at once.
void KeptRequests::End(const Answer& answer)
{
    // Must come first, since SaveAndSendNext would otherwise return without doing anything, also
    // when a listener of OnAnswered sends a new request.
    m_isAsking = false;
    if (answer.outcome == Outcome::Unknown) {
        // continues with the next request, since only this one may fail
        std::ranges::rotate(m_waiting, m_waiting.begin() + 1);
        m_askingAgain.Stop(); // stops the old timer, so that there is a single one for all waiting requests
        m_askingAgain = StartRoutine(SendAgainLater());
        const bool hasPaid = std::ranges::any_of(m_waiting, [](const auto& waiting) { return !waiting.price.empty(); });
        // Tells the player once: m_isLate stays set until a request is answered. It isn't set
        // while only free requests wait, so a later paid one still brings the message.
        if (hasPaid && !std::exchange(m_isLate, true))
            PanelNotification::AddMessage("", Texts::Get("k_PAID_LATER_TITLE"), Texts::Get("k_PAID_LATER"), 3.0f);
        // All waiting requests are reported, as all of them are delayed. The loop runs over a
        // copy, because a listener may add to the queue.
        for (const KeptRequest& waiting : std::vector(m_waiting)) OnAnswered(waiting, answer);
        return;
    }
    // Copied before it is erased, since the refund and the listeners still need it.
    const KeptRequest request = m_waiting.front();
    m_waiting.erase(m_waiting.begin());
    m_isLate = false;
    if (answer.outcome == Outcome::Refused)
        for (const auto& [currency, amount] : request.price)
            PlayerData::Current().m_wallet.AttemptCredit(currency, amount, "Refund");
    // The removal and the refund are both done by now, so that a save made from here on holds
    // both.
    GameManager::Manager<PlayerSaveData>()->SetDirty(sections, true, false);
    OnAnswered(request, answer);
    SaveAndSendNext();
}

// If another request is under way when the pause ends, SaveAndSendNext returns, and the End of
// that request keeps the queue going.
Routine KeptRequests::SendAgainLater()
{
    constexpr double pause = 20.0;
    co_await UnscaledSeconds(pause);
    SaveAndSendNext();
}
