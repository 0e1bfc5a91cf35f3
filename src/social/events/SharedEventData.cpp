/*
 * Keeps an event supplied with the texts that the alliance's members share. The constructor
 * subscribes to the backend's events, so data is handed to `m_take` whoever requested it, while a
 * request's own handlers only settle whether it succeeded. Update starts requests by the clock and
 * Refresh starts them on demand; both go through RequestData, and `m_isLooking` keeps them from
 * running two at once. FinishRequest then answers everybody who has waited.
 */
#include "social/events/SharedEventData.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanRewardKey.h"
#include "backend/clans/QV_Clan.h"
#include "engine/net/MainThread.h"
#include "engine/scene/Time.h"
#include "game/GameManager.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/PanelConnecting.h"

using Backend = QV_AsyncMultiplayer;

SharedEventData::SharedEventData(std::string league, std::function<void(const Saved&)> take)
    : m_league(std::move(league)), m_take(std::move(take))
{
    const auto hear = [this](const std::shared_ptr<QV_Clan>& from, const Saved& saved, const std::string&) {
        // The events are raised for other alliances' data too, which must not get into this event.
        if (from && from == AllianceManager::MyClan()) m_take(saved);
    };
    m_listening.Add(Backend::OnGetClanSavedDataSuccessEvent, this, hear);
    m_listening.Add(Backend::OnUpdateClanSavedDataSuccessEvent, this, hear);
}

/// Answers open requests with false, since the event has ended.
SharedEventData::~SharedEventData()
{
    // Posted with a copy of the answer, so it doesn't run inside the destructor and needs nothing
    // of this object.
    for (const Answer& answer : m_looking) MainThread::Post([answer] { answer(false); });
}

/// Returns the names to ask the servers for. They lack the colon that follows them in the keys, so the servers return
/// all keys that begin with them.
std::vector<std::string> SharedEventData::Keys() const
{
    std::string rewards = ClanRewardKey::prefix;
    rewards.pop_back();
    return {m_league, rewards};
}

void SharedEventData::RequestData()
{
    constexpr double pause = 40.0;
    const auto clan = AllianceManager::MyClan();
    const bool hearsOthers = clan && clan->IsChatConnected();
    // While the chat is connected, the next request is due after 40 seconds, otherwise after 20.
    m_nextLook = Time::RealSinceStart() + (hearsOthers ? pause : pause / 2);
    m_isLooking = true;
    // Shared by both handlers of the request: the failure's text is stored here, and the closing
    // handler reads it. E_STORAGE_NO_STATE counts as a successful answer, unlike other failures.
    const auto why = std::make_shared<std::string>();
    const auto end = [this](const std::shared_ptr<QV_Clan>& from, const Saved&) {
        FinishRequest(from && from == AllianceManager::MyClan());
    };
    Backend::Instance()->clanData.GetClanSavedData(
        clan, Keys(),
        ReplyTag(Key())
            .Either(Backend::OnGetClanSavedDataSuccessEvent, Bind(this, end),
                    Bind(this, [this, why] { FinishRequest(*why == "E_STORAGE_NO_STATE"); }))
            .When(Backend::OnGetClanSavedDataFailureEvent, [why](int, const std::string& told) { *why = told; }));
    if (onLook) onLook();
}

void SharedEventData::FinishRequest(bool isThere)
{
    // Once the data is known, a later failure doesn't change that.
    m_isKnown |= isThere;
    m_isLooking = false;
    // The list is emptied before the calls, and `m_isLooking` is cleared, so an answer may call
    // Refresh again without disturbing this loop.
    for (const Answer& answer : std::exchange(m_looking, {})) answer(isThere);
}

void SharedEventData::Refresh(const Answer& answer)
{
    if (!AllianceManager::MyClan() || !Backend::IsNetworkAvailable())
        return MainThread::Post([answer] { answer(false); });
    m_looking.emplace_back(PanelConnecting::WithOverlay(answer));
    // If a request is running already, the new answer simply waits for its result.
    if (!m_isLooking) RequestData();
}

bool SharedEventData::Update()
{
    if (m_isLooking || !AllianceManager::MyClan() || !Backend::IsNetworkAvailable()) return false;
    if (Time::RealSinceStart() >= m_nextLook) RequestData();
    // Right after a request has been started this is normally false, so the event sends its own
    // data only in a later call.
    return !m_isLooking && m_isKnown;
}
