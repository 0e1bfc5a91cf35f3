#include "social/events/SharedEventData.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanRewardKey.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Texts.h"
#include "engine/net/MainThread.h"
#include "game/GameManager.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/PanelConnecting.h"

using Backend = QV_AsyncMultiplayer;

SharedEventData::SharedEventData(std::string league, std::function<void(const Saved&)> take)
    : m_league(std::move(league)), m_take(std::move(take))
{
    const auto hear = [this](const std::shared_ptr<QV_Clan>& from, const Saved& saved, const std::string& tag) {
        if (!from || from != AllianceManager::MyClan()) return;
        m_take(saved);
        if (tag == Key()) EndLook(true);
    };
    m_listening.Add(Backend::OnGetClanSavedDataSuccessEvent, this, hear);
    m_listening.Add(Backend::OnUpdateClanSavedDataSuccessEvent, this, hear);
    for (Backend::Failure* failure :
         {&Backend::OnGetClanSavedDataFailureEvent, &Backend::OnNetworkFailureEvent, &Backend::OnServerErrorEvent})
        m_listening.Add(*failure, this, [this](int, const std::string& message, const std::string& tag) {
            if (tag == Key()) EndLook(message == "E_STORAGE_NO_STATE");
        });
}

std::string SharedEventData::TextAt(const Saved& saved, const std::string& key)
{
    const auto found = saved.find(key);
    return found == saved.end() ? std::string() : found->second;
}

/// A name without its colon stands for all keys that begin with it.
std::vector<std::string> SharedEventData::Keys() const
{
    std::string rewards = ClanRewardKey::prefix;
    rewards.pop_back();
    return {m_league, rewards};
}

void SharedEventData::Look()
{
    constexpr int64_t pause = 40, longest = 30;
    const auto clan = AllianceManager::MyClan();
    const int64_t now = GameManager::TimeInSeconds();
    const bool hearsOthers = clan && clan->IsChatConnected();
    m_nextLook = now + (hearsOthers ? pause : pause / 2);
    m_lookEnds = now + longest;
    Backend::Instance()->GetClanSavedData(clan, Keys(), Key());
    if (onLook) onLook();
}

void SharedEventData::EndLook(bool isThere)
{
    m_isKnown |= isThere;
    m_lookEnds = 0;
    for (const Answer& answer : std::exchange(m_looking, {})) answer(isThere);
}

void SharedEventData::Refresh(const Answer& answer)
{
    if (!AllianceManager::MyClan() || !Backend::IsNetworkAvailable())
        return MainThread::Post([answer] { answer(false); });
    PanelConnecting::OnDisplayConnectEvent(Texts::Get("k_CONNECT_MISC"));
    m_looking.push_back([answer](bool isThere) {
        PanelConnecting::OnHideConnectEvent();
        answer(isThere);
    });
    if (m_lookEnds == 0) Look();
}

bool SharedEventData::Update()
{
    const int64_t now = GameManager::TimeInSeconds();
    if (m_lookEnds > 0 && now > m_lookEnds) EndLook(false);
    if (m_lookEnds > 0 || !AllianceManager::MyClan() || !Backend::IsNetworkAvailable()) return false;
    if (now >= m_nextLook) Look();
    return m_lookEnds == 0 && m_isKnown;
}
