// Messages between members and rivals about a war. A game that receives one fetches the new data at once instead of
// waiting for its next regular request. Notifications tell the player what they can do now, on any screen.
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/ClanTitle.h"
#include "backend/clans/QV_Clan.h"
#include "core/helpers/Utility.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "engine/ui/text/Markup.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "social/alliance/AllianceManager.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/war/AllianceWarManager.h"
#include "social/war/AllianceWarProgressionData.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

using enum eAllianceWarStates;
using Backend = QV_AsyncMultiplayer;

static constexpr const char *warTag = "|<WAR>|-", *separator = "`~`";

/// Returns the chat channel of all alliances in the same war.
static std::string ChannelOf(const std::string& league) { return "#ALLWAR" + QV_ServerLayer::QV_GameName + league; }

/// Joins the chat channel of the war. If no answer comes, this is tried again after a while.
void AllianceWarManager::JoinWarChannel()
{
    constexpr double longest = 120.0;
    const auto& chat = Backend::Instance()->chatHandler;
    const std::string channel = ChannelOf(m_eventData->league->id);
    const double now = Time::RealSinceStart();
    if (!m_rival || !chat || !chat->IsConnected() || chat->IsChannelConnected(channel) || now < m_joinsAgainAt) return;
    m_joinsAgainAt = now + longest;
    Backend::Instance()->JoinChatChannel(channel, warTag);
}

void AllianceWarManager::LeaveWarChannel()
{
    const Backend* backend = Backend::Instance();
    if (m_eventData && backend && backend->chatHandler)
        backend->chatHandler->LeaveChatChannel(ChannelOf(m_eventData->league->id));
    m_joinsAgainAt = 0.0;
}

/// Tells the other members, and the alliance against which they are at war, that some data has changed. The message
/// contains the sender, the war's league, the alliance and the number of the war's phase: "Ann`~`Warx17`~`<clan>`~`3".
void AllianceWarManager::SendNotice(Piece changed)
{
    const auto clan = AllianceManager::MyClan();
    if (!m_eventData || !clan || !clan->IsChatConnected()) return;
    const std::string& league = m_eventData->league->id;
    const std::string parts[] = {Backend::userName, league, m_clanId, std::to_string(static_cast<int>(m_status))};
    const std::string data = Text::Join(parts, separator);
    const std::string tag = warTag + std::to_string(static_cast<int>(changed));
    clan->chatHandler->SendCustomRefresh(data, tag);
    if (const auto channel = m_rival ? clan->chatHandler->GetChannel(ChannelOf(league)) : nullptr)
        clan->chatHandler->SendCustomRefresh(*channel, data, tag);
}

void AllianceWarManager::OnNotice(const std::string& data, const std::string& tag)
{
    const std::vector<std::string> told = Text::Split(data, separator);
    const bool isOfThisWar =
        m_eventData && tag.starts_with(warTag) && told.size() >= 4 && told[1] == m_eventData->league->id;
    const auto changed = isOfThisWar ? Text::ToInt(tag.substr(std::string_view(warTag).size())) : std::nullopt;
    if (!changed || *changed < 0 || *changed >= static_cast<int>(Piece::Count)) return;
    const Piece piece = static_cast<Piece>(*changed);
    if (piece == Piece::Board) PieceState(Piece::Standing).next = 0.0;
    if (told[2] == m_clanId)
        PieceState(piece).next = 0.0;
    else if (m_rival && told[2] == m_rival->ClanID)
        PieceState(piece == Piece::Shared ? Piece::RivalShared : Piece::RivalBoard).next = 0.0;
}

// --- Notifications for the player

// priority of notifications about the war; most others have 0, and come later
static constexpr int urgent = 1;

void AllianceWarManager::ShowNotification(const std::string& text, int priority) const
{
    constexpr float seconds = 4.0f;
    PanelNotification::AddMessage("War", m_eventData->league->name, text, seconds, priority)
        .Opens(eGameMode::ALLIANCE_WAR);
}

std::string AllianceWarManager::TextOf(const QV_ResultInfo& result)
{
    using enum QV_ResultInfo::Result;
    return Texts::Get(result.result == Win ? "k_WAR_WON" : result.result == Lose ? "k_WAR_LOST" : "k_WAR_TIED");
}

/// Tells the player that the alliance can be enlisted, or has been.
void AllianceWarManager::ShowEnlistment() const
{
    const auto clan = AllianceManager::MyClan();
    if (m_status != ENLISTING || !clan) return;
    if (!IsEnlisted() && AllianceEventProgressionData::CanActivate())
        return ShowNotification(Texts::Get("k_WAR_NEWS_OPEN"));
    const std::string& by = m_participation->userName;
    if (IsEnlisted() && !Backend::IsMatched(by)) ShowNotification(Texts::Get("k_WAR_IS_ENLISTED"));
    if (!IsEnlisted() && clan->owner)
        ShowNotification(Texts::Format("k_WAR_NEWS_OPEN_MEMBER", Markup::Escape(clan->owner->name)));
}

void AllianceWarManager::ShowRival() const
{
    if (m_status == BYE_CONDITION) return ShowNotification(Texts::Get("k_WAR_STATUS_BYE_CONDITION"));
    if (!m_rival || (m_status != DEFENSE && m_status != BATTLE)) return;
    ShowNotification(Texts::Format(m_status == BATTLE ? "k_WAR_NEWS_BATTLE" : "k_WAR_NEWS_DEFENSE",
                                   Markup::Escape(ClanTitle::NameOf(m_rival->ClanRef->name))),
                     urgent);
}

/// Reminds the player to place defenders, once half of the time for it has passed. A player who is fighting at that
/// moment is reminded after the fight.
void AllianceWarManager::RemindOfDefence()
{
    const AllianceWarProgressionData phases(*m_eventData->league);
    const int64_t left = TimeRemaining(*m_eventData);
    const bool isHalfOver = left <= (phases.EndOfPhase(DEFENSE) - phases.StartOfPhase(DEFENSE)) / 2;
    if (!isHalfOver || !m_rival || !PieceState(Piece::Shared).isLoaded || HasEditLock()) return;
    constexpr float toRead = 4.0f;
    m_isTimeTold = true;
    const ActiveMemberInfo* own = OwnMemberInfo();
    const bool isReady =
        own && own->DefendersPlaced() > 0 && own->DefendersPlaced() == std::ssize(own->m_ListOfDefendingCharacters);
    if (!isReady && !IsDefenceFull())
        PanelNotification::AddMessage("War", Texts::Get("k_WAR_MAP_DEFENCE"),
                                      Texts::Format("k_WAR_NEWS_TIME", Utility::GetTimeString(left)), toRead, urgent)
            .Opens(eGameMode::ALLIANCE_WAR);
}

/// Tells the player how many of their defenders stand on the war's map. Counts them in the alliance's data, since the
/// player's last changes may not have arrived there in time. Replaces the notification of ShowRival.
void AllianceWarManager::ShowDefenderCount() const
{
    const auto clan = AllianceManager::MyClan();
    if (!m_rival || !clan) return;
    for (const ActiveMemberInfo& member : MembersIn(*clan)) {
        const std::vector<DefendingCharacterData>& defenders = member.m_ListOfDefendingCharacters;
        if (!Backend::IsMatched(member.UserName) || defenders.empty()) continue;
        const auto placed = std::ranges::count_if(defenders, [](const auto& one) { return one.m_NodeID >= 0; });
        ShowNotification(Texts::Format("k_WAR_NEWS_PLACED", placed, defenders.size()), urgent);
    }
}
