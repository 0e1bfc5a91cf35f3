#include "screens/alliance/PanelMenuAllianceFeed.h"

#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AllianceFeed.h"
#include "screens/alliance/PanelMenuAllianceChatObject.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuAllianceFeed);

void PanelMenuAllianceFeed::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, scrollChat, tableChat, labelEmpty);
}

void PanelMenuAllianceFeed::PrepareEnablePanel(bool)
{
    RefreshChat(true);
    const auto refresh = [this](const auto&...) {
        constexpr float end = 0.99f;
        RefreshChat(!scrollChat->CanScroll() || scrollChat->Progress().y >= end); // else he reads older news
    };
    sinceFilled.Add(AllianceManager::OnClanActivity, this, refresh);
    sinceFilled.Add(AllianceManager::OnJoinRequests, this, refresh);
    sinceFilled.Add(AllianceManager::OnClanRefreshed, this, refresh);
    sinceFilled.Add(AllianceManager::OnSucceeded, this, refresh);
}

/// The newest last, and those last of all who wait for the leader.
void PanelMenuAllianceFeed::RefreshChat(bool goesToEnd)
{
    using Activity = std::shared_ptr<QV_ClanActivity>;
    const Clan clan = MyClan();
    if (!clan) return;
    std::vector<std::pair<Activity, std::string>> told;
    for (const Activity& activity : clan->activities.activities)
        if (const std::string text = AllianceFeed::TextOf(*activity); !text.empty()) told.emplace_back(activity, text);
    std::ranges::stable_sort(told, {}, [](const auto& entry) { return entry.first->creationTimeStamp; });
    const size_t most = static_cast<size_t>(Rules().displayAmt);
    if (told.size() > most) told.erase(told.begin(), told.end() - static_cast<std::ptrdiff_t>(most));
    std::vector<QV_ClanJoinRequest> requests;
    if (IsOwner())
        std::ranges::copy_if(clan->requests.requestList, std::back_inserter(requests),
                             [](const QV_ClanJoinRequest& request) { return !request.bReplied && !request.bExpired; });

    const auto rows = Rows::For<PanelMenuAllianceChatObject>(
        tableChat->Object(), "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceChatObject", told.size() + requests.size());
    for (size_t i = 0; i < rows.size(); ++i)
        i < told.size() ? rows[i]->EnableActivity(*told[i].first, told[i].second)
                        : rows[i]->EnableRequest(requests[i - told.size()]);
    labelEmpty->Object().SetActive(rows.empty());
    tableChat->Reposition();
    if (!goesToEnd) {
        scrollChat->InvalidateBounds();
        scrollChat->RestrictWithinBounds(true);
        return;
    }
    scrollChat->ResetPosition();
    if (scrollChat->CanScroll()) scrollChat->SetProgress({scrollChat->Progress().x, 1.0f});
}
