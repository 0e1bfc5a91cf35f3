#include "screens/events/PanelMenuEventsObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/events/EventData.h"
#include "screens/events/PanelMenuEvents.h"
#include "ui/shared/CountdownLabel.h"

LISTED_COMPONENT(PanelMenuEventsObject);

static const std::string PATH_TEXTURE = "03_UI_Assets/Textures/Events/";
static constexpr const char* PATH_TEXTURE_DEFAULT = "03_UI_Assets/Textures/Events/PveBannerCommonBg";

void PanelMenuEventsObject::Describe(Fields& f)
{
    MEMBERS(f, widgetCard, textureBkg, labelName, labelDesc, objTimer, labelTimer, objUnavailable, objLocked,
            labelLocked, objEnter, &PanelMenuEventsObject::OnButton_Select);
    SKIPPED(f, m_data);
}

bool PanelMenuEventsObject::IsOpen() const
{
    return m_data && m_data->Status() == QV_LeagueStatus::Started && m_data->IsPlayerLevelEligible();
}

void PanelMenuEventsObject::EnableEvent(const std::shared_ptr<EventData>& event)
{
    constexpr float pale = 0.25f;
    m_data = event;
    const QV_League& league = *event->league;
    const bool isToCome = event->Status() == QV_LeagueStatus::UpComing, isLocked = !event->IsPlayerLevelEligible();
    labelName->SetText(league.name);
    labelDesc->SetText(league.description);
    const std::string& picture = event->modeData.bgName;
    std::shared_ptr<Texture> banner = picture.empty() ? nullptr : Resources::Load<Texture>(PATH_TEXTURE + picture);
    textureBkg->SetTexture(banner ? banner : Resources::Load<Texture>(PATH_TEXTURE_DEFAULT));
    widgetCard->SetAlpha(IsOpen() ? 1.0f : pale);
    objUnavailable->SetActive(isToCome && !isLocked);
    objLocked->SetActive(isLocked);
    labelLocked->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", event->modeData.unlockLevel));
    objEnter->SetActive(IsOpen());
    objTimer->SetActive(!event->IsEndlessEvent && !league.IsEndless);
    labelTimer->Show((isToCome ? league.startTimeStamp : league.endTimeStamp) + QV_League::timeOffsetSec);
    Object().SetActive(true);
}

void PanelMenuEventsObject::DisableEvent()
{
    m_data = nullptr;
    Object().SetActive(false);
}

void PanelMenuEventsObject::SetMain(bool isMain) { Get<Button>()->isMain = isMain; }

void PanelMenuEventsObject::OnButton_Select()
{
    if (IsOpen()) PanelMenuEvents::OnSelectEventEvent(m_data);
}
