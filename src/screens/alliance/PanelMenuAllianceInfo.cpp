/*
 * Fills the labels, pictures and buttons of the description from the clan that MyClan returns.
 * Enabling the panel does this once, and the events subscribed there do it again, so LoadInfo is
 * the one place that writes the clan's own data. No copy of the clan is kept: each refresh and
 * each button that needs the clan asks for it anew and does nothing if there is none. The other
 * buttons only pass control on to popups, MemberActions or the search panel.
 */
#include "screens/alliance/PanelMenuAllianceInfo.h"

#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/kinds/eGameMode.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/PanelMenuAlliance.h"
#include "screens/alliance/SeasonPlace.h"
#include "screens/alliance/players/MemberActions.h"
#include "screens/alliance/popups/PanelPopupAllianceEdit.h"
#include "screens/alliance/popups/PanelPopupAllianceIconSelect.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"
#include "screens/nodemap/PanelMenuNodeSelectShardObject.h"
#include "services/analytics/Reports.h"
#include "ui/framework/PanelTooltip.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/Popups.h"

LISTED_COMPONENT(PanelMenuAllianceInfo);

void PanelMenuAllianceInfo::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, textureIcon, textureCountry, labelAllianceName, labelDescription, labelAllianceType, labelMembers,
            labelRating, labelLeader, labelDateCreated, labelSeasonRank, shardObject, gridButtons, buttonEdit,
            buttonLeave, buttonDissolve);
    MEMBERS(f, &PanelMenuAllianceInfo::OnButton_IconSelect, &PanelMenuAllianceInfo::OnButton_Edit,
            &PanelMenuAllianceInfo::OnButton_Leave, &PanelMenuAllianceInfo::OnButton_Dissolve,
            &PanelMenuAllianceInfo::OnButton_Search, &PanelMenuAllianceInfo::OnButton_Leaderboard);
}

void PanelMenuAllianceInfo::PrepareEnablePanel(bool)
{
    LoadInfo();
    // The shards and the rank in the season are set here, not in LoadInfo, so the refreshes below
    // don't set them again.
    shardObject->SetShards(eGameMode::ALLIANCE_EVENT, 0);
    if (const Clan clan = MyClan()) SeasonPlace::Show(labelSeasonRank, *clan);
    // Takes any arguments and ignores them, so that one handler fits events with different
    // signatures. LoadInfo reads the current clan itself.
    const auto refresh = [this](const auto&...) { LoadInfo(); };
    sinceFilled.Add(AllianceManager::OnClanRefreshed, this, refresh);
    sinceFilled.Add(AllianceManager::OnClanActivity, this, refresh);
    sinceFilled.Add(QV_AsyncMultiplayer::OnGetClanProfileScoresSuccessEvent, this, refresh);
    sinceFilled.Add(QV_AsyncMultiplayer::OnUpdateClanProfileScoresSuccessEvent, this, refresh);
}

void PanelMenuAllianceInfo::LoadInfo()
{
    const Clan clan = MyClan();
    // Without a clan, the widgets keep what they showed before.
    if (!clan) return;
    textureIcon->SetTexture(AlliancePictures::CrestOf(*clan));
    textureCountry->SetTexture(AlliancePictures::Flag(clan->country));
    labelAllianceName->SetText(AllianceNames::TagAndName(*clan));
    labelDescription->SetText(AllianceNames::DescriptionOf(*clan));
    labelAllianceType->SetText(AllianceNames::PrivacyText(clan->privacy));
    labelMembers->SetText(Text::Format("{0}/{1}", clan->memberCount, clan->memberMax));
    labelRating->SetText(Texts::Fill("{0:n0}", static_cast<int64_t>(clan->profileScores.hp)));
    // The owner can be null. The line for the leader then appears with an empty name.
    labelLeader->SetText(Texts::Format("k_ALLIANCE_LEADER", clan->owner ? AllianceNames::NameOf(*clan->owner) : ""));
    labelDateCreated->SetText(AllianceNames::FoundedText(*clan));
    // The leader gets the buttons to edit and dissolve, and everybody else gets the one to leave,
    // so the leader is never offered to leave. The visibility is settled before the grid arranges
    // the buttons.
    buttonEdit->SetActive(IsOwner());
    buttonDissolve->SetActive(IsOwner());
    buttonLeave->SetActive(!IsOwner());
    gridButtons->Reposition();
}

// --- Buttons for the leader

void PanelMenuAllianceInfo::OnButton_IconSelect()
{
    const Clan clan = MyClan();
    if (!clan) return;
    // Members who don't lead the alliance get a short hint at the icon instead of the selection.
    if (!IsOwner())
        return PanelTooltip::AttemptShowTooltip(textureIcon->Object(), Texts::Get("k_TOOL_AL_ICON"),
                                                {.offset = 130.0f, .seconds = 1.5f});
    // Remembers the present icon by value, since the callback runs after this method has returned.
    // If the icon was 4, choosing 4 again sends nothing, while choosing 7 sends an edit with the
    // custom data for 7.
    const int before = AlliancePictures::IndexOf(*clan);
    Popups::Open<PanelPopupAllianceIconSelect>(before, [before](int index, const std::string&) {
        if (index != before)
            AllianceManager::Instance()->EditDescription({{"customData", AlliancePictures::CustomData(index)}});
    });
}

void PanelMenuAllianceInfo::OnButton_Edit()
{
    if (const Clan clan = MyClan()) Popups::Open<PanelPopupAllianceEdit>(clan);
}

void PanelMenuAllianceInfo::OnButton_Dissolve() { MemberActions::Dissolve(); }

// --- Buttons for all members

void PanelMenuAllianceInfo::OnButton_Leave() { MemberActions::Leave(); }

void PanelMenuAllianceInfo::OnButton_Leaderboard()
{
    Reports::Record("Alliance_Leaderboard");
    Popups::Open<PanelPopupAllianceLeaderboard>();
}

void PanelMenuAllianceInfo::OnButton_Search()
{
    // The search panel belongs to PanelMenuAlliance, not to this page, so it is put over this page
    // before it is enabled.
    PanelBase& search = *PanelMenuAlliance::Instance()->panelPopupSearch;
    UIManager::GetInstance()->PutOver(*this, search);
    search.Enable(false);
}
