#include "screens/war/PanelMenuAllianceWarSeasonObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "game/GameManager.h"
#include "social/war/AllianceWarManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <utility>

LISTED_COMPONENT(PanelMenuAllianceWarSeasonObject);

void PanelMenuAllianceWarSeasonObject::Describe(Fields& f)
{
    AllianceSeasonStrip::Describe(f);
    MEMBERS(f, &PanelMenuAllianceWarSeasonObject::OnButton_Info);
    SKIPPED(f, m_askedAt, m_hadResult);
}

void PanelMenuAllianceWarSeasonObject::EnableSeason(const std::shared_ptr<EventData>& season)
{
    constexpr int64_t fresh = 30; // seconds after which the ranks are asked for again
    ShowSeason(season);
    const int64_t now = GameManager::TimeInSeconds();
    // whether the war's result is known; if it has become known, the ranks have changed and are asked for again
    const bool hasResult = AllianceWarManager::Instance()->ResultInfo() != nullptr;
    if (!season || (std::exchange(m_hadResult, hasResult) == hasResult && now - m_askedAt < fresh)) return;
    m_askedAt = now;
    AskStanding();
}

void PanelMenuAllianceWarSeasonObject::OnButton_Info()
{
    Popups::Open<PanelPopupOk>(Texts::Get("k_WAR_TITLE"), Texts::Get("k_WAR_INFO"), false);
}
