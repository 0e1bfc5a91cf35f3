/*
 * Shows the alliance's chat, in which messages, activities and requests to join share one list,
 * and the private chats in a second tab. PrepareEnablePanel connects it all: it sets up the input
 * field, fills the list and adds handlers that end in RefreshChat or RefreshChatMembers.
 * RefreshChat rebuilds the list from the current data of the clan, so the handlers needn't say
 * what has changed. While the page is open, AllianceManager::isChatShown is set;
 * PrepareDisablePanel takes it back.
 */
#include "screens/alliance/PanelMenuAllianceFeed.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "backend/clans/QV_ClanActivity.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "player/save/PlayerSaveData.h"
#include "screens/alliance/AllianceFeed.h"
#include "screens/alliance/PanelMenuAllianceChatObject.h"
#include "screens/chat/ChatInput.h"
#include "screens/chat/ChatRows.h"
#include "screens/chat/PrivateChats.h"
#include "screens/chat/WhoIsThere.h"
#include "screens/settings/PanelMenuSettingsToggleObject.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/TabStrip.h"
#include "ui/framework/popups/PopupManager.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuAllianceFeed);

void PanelMenuAllianceFeed::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, gridChatNav, objAllianceChat, scrollChat, tableChat, labelEmpty, chatInput, labelChatOnline,
            toggleNotify, panelUserChat, &PanelMenuAllianceFeed::OnButton_ChatNotify);
    SKIPPED(f, m_asking);
}

void PanelMenuAllianceFeed::InitializePanel()
{
    panelUserChat->Initialize(false);
    // The order of the titles fixes the numbers of the tabs: 0 is the alliance's chat, 1 the
    // private chats. ChangeChatState and the badge in RefreshChatMembers rely on it.
    gridChatNav->Init({"k_ALLIANCE_CHAT_TITLE_01", "k_ALLIANCE_CHAT_TITLE_02"},
                      [this](int tab) { ChangeChatState(tab == 1, false); });
}

void PanelMenuAllianceFeed::ChangeChatState(bool isPrivate, bool instant)
{
    gridChatNav->Highlight(isPrivate ? 1 : 0);
    objAllianceChat->SetActive(!isPrivate);
    // The private chats are a panel that opens and closes by itself. It is closed only if open,
    // because this method also runs each time the page opens, when it may never have been shown.
    if (isPrivate)
        panelUserChat->Enable(instant);
    else if (panelUserChat->IsOpen())
        panelUserChat->Disable(instant);
}

/// Fills the chat and prepares its input field. What the player writes there goes to all members, and is shown at once.
void PanelMenuAllianceFeed::PrepareEnablePanel(bool instant)
{
    AllianceManager::isChatShown = true;
    ChangeChatState(false, instant);
    chatInput->Begin([this](const std::string& line) {
        // Moves to the end before sending, so that a refresh brought about by the message finds
        // the list at its end and keeps it there.
        ChatRows::Place(*tableChat, *scrollChat, true);
        if (const Clan clan = MyClan()) clan->SendChatMessage(line);
    });
    toggleNotify->Toggle(AllianceManager::AllianceChatNotify, true);
    // The channel gets the same limit that RefreshChat sets for the messages and activities it
    // lists.
    if (const Clan clan = MyClan(); clan && clan->chatChannel) clan->chatChannel->SetMessagesLimit(Rules().displayAmt);
    RefreshChat(true);
    // The first filling goes to the end. Later ones do so only if the player is there already, so
    // new entries don't pull them away from older ones they are reading.
    const auto refresh = [this](const auto&...) { RefreshChat(ChatRows::IsAtEnd(*scrollChat)); };
    sinceFilled.Add(AllianceManager::OnClanActivity, this, refresh);
    sinceFilled.Add(AllianceManager::OnJoinRequests, this, refresh);
    sinceFilled.Add(AllianceManager::OnClanRefreshed, this, refresh);
    sinceFilled.Add(AllianceManager::OnSucceeded, this, refresh);
    sinceFilled.Add(QV_AsyncMultiplayer::OnChatMessageReceivedEvent, this, refresh);
    // Only targets that begin with '#', as the names of chat channels do, are handled here. The
    // refresh doesn't go to the end, so the player keeps their place.
    sinceFilled.Add(QV_AsyncMultiplayer::OnChatMessageSentFailureEvent, this,
                    [this](int, const std::string& target, const std::string&) {
                        // in a private chat, the chat itself tells the player that a message has failed
                        if (!target.starts_with('#')) return;
                        RefreshChat(false);
                        PanelNotificationText::AttemptShowText(Texts::Get("k_CHAT_REFUSED"));
                    });
    // This event and the next two affect only the number of members online and the badge, so the
    // rows aren't built anew.
    sinceFilled.Add(QV_AsyncMultiplayer::OnChatChannelsRefreshedEvent, this,
                    [this](const auto&...) { RefreshChatMembers(); });
    sinceFilled.Add(PopupManager::OnPopupCloseEvent, this, [this](const auto&...) { RefreshChatMembers(); });
    sinceFilled.Add(QV_AsyncMultiplayer::OnChatServerDisconnected, this, &PanelMenuAllianceFeed::RefreshChatMembers);
    // Asked after the handlers have been added, so that the answers find them in place.
    WhoIsThere::AskMembersForState();
}

void PanelMenuAllianceFeed::PrepareDisablePanel(bool instant)
{
    AllianceManager::isChatShown = false;
    if (panelUserChat->IsOpen()) panelUserChat->Disable(instant);
}

void PanelMenuAllianceFeed::OnButton_ChatNotify()
{
    AllianceManager::AllianceChatNotify = !AllianceManager::AllianceChatNotify;
    toggleNotify->Toggle(AllianceManager::AllianceChatNotify, false);
    PlayerSaveData::MarkDirty(eSave::ALLIANCE);
}

void PanelMenuAllianceFeed::RefreshChatMembers()
{
    const Clan clan = MyClan();
    // Without a connection to the chat the number counts as 0, which empties the label instead of
    // leaving an old number there.
    const size_t online = clan && clan->IsChatConnected() ? clan->MembersOnline() : 0;
    labelChatOnline->SetText(online > 0 ? Texts::Format("k_CHAT_ONLINE", online) : "");
    gridChatNav->At(1).SetBadge(PrivateChats::NewCount());
}

/// Whether the activity is a message of a member whom the player has blocked.
static bool IsBlocked(const QV_Clan& clan, const QV_ClanActivity& activity)
{
    // Other activities of a blocked member, such as joining, are still listed. If the chat handler
    // or the user is missing, nothing counts as blocked.
    return activity.activityType == ActivityType::CLAN_USER_MSG && clan.chatHandler && activity.user &&
           clan.chatHandler->IsBanned(activity.user->userName);
}

// Returns an empty text for an activity that mustn't be listed, because it is invalid or its
// sender is blocked; RefreshChat skips those.
static std::string TextOfActivity(const QV_Clan& clan, const QV_ClanActivity& activity)
{
    const auto* line = activity.As<QV_ClanActivityMessage>();
    if (!activity.IsValid() || IsBlocked(clan, activity)) return {};
    return activity.activityType == ActivityType::CLAN_USER_MSG && line ? line->message
                                                                        : AllianceFeed::TextOf(activity);
}

/// Lists the newest activities last, and after them the requests that wait for the leader.
void PanelMenuAllianceFeed::RefreshChat(bool goesToEnd)
{
    using Activity = std::shared_ptr<QV_ClanActivity>;
    const Clan clan = MyClan();
    if (!clan) return;
    std::vector<std::pair<Activity, std::string>> told;
    for (const Activity& activity : clan->activities.activities)
        if (const std::string text = TextOfActivity(*clan, *activity); !text.empty()) told.emplace_back(activity, text);
    // Oldest first. Activities with the same time keep the order they have in the clan's list.
    std::ranges::stable_sort(told, {}, [](const auto& entry) { return entry.first->creationTimeStamp; });
    const size_t most = static_cast<size_t>(Rules().displayAmt);
    // Cuts from the front, where the oldest are: with a limit of 50 and 53 entries, the first 3
    // go. Hidden activities were left out before, so they don't use up the limit, and requests are
    // added on top of it.
    if (told.size() > most) told.erase(told.begin(), told.end() - static_cast<std::ptrdiff_t>(most));
    std::vector<QV_ClanJoinRequest> requests;
    // only closed alliances have requests to join, and only their leader answers them
    if (IsOwner() && clan->privacy == ClanPrivacy::closed)
        std::ranges::copy_if(clan->requests.requestList, std::back_inserter(requests),
                             [](const QV_ClanJoinRequest& request) { return !request.bReplied && !request.bExpired; });

    const auto rows = Rows::MakeRows<PanelMenuAllianceChatObject>(
        tableChat->Object(), "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceChatObject", told.size() + requests.size());
    // The requests follow the activities: with 3 activities and 2 requests, row 3 shows
    // requests[0] and row 4 shows requests[1].
    for (size_t i = 0; i < rows.size(); ++i)
        if (i >= told.size())
            rows[i]->EnableRequest(requests[i - told.size()]);
        else if (const auto& [activity, text] = told[i]; activity->activityType == ActivityType::CLAN_USER_MSG)
            rows[i]->EnableMessage(
                TalkLine::Of(*AllianceManager::CurrentRecordOf(activity->user), text, activity->creationTimeStamp));
        else
            rows[i]->EnableActivity(*activity, text);
    DropTouchesIfChanged(requests);
    RefreshChatMembers();
    labelEmpty->Object().SetActive(rows.empty());
    ChatRows::Place(*tableChat, *scrollChat, goesToEnd);
}

/// If the list of requests has changed, drops touches that have begun, since they were meant for another request.
void PanelMenuAllianceFeed::DropTouchesIfChanged(const std::vector<QV_ClanJoinRequest>& requests)
{
    std::vector<std::string> asking;
    for (const QV_ClanJoinRequest& request : requests) asking.push_back(request.id);
    // The exchange stores the new ids and returns the former ones for the comparison, in which
    // order counts too. If the list goes from {a, b} to {b}, the row that showed a now shows b,
    // and a finger already down on its button would answer the wrong request.
    if (std::exchange(m_asking, asking) == asking) return;
    TouchArea::RenewAllIn(tableChat->Object());
}
