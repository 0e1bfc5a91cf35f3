#include "screens/squad/details/SquadShows.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/tweens/Tweens.h"
#include "fight/texts/GameNames.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(SquadShows);

void SquadShows::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, spriteShow, spriteShowBkg, labelShow, objFreeAgentTimer, &SquadShows::OnButton_Show);
}

/// Displays the signs of the wrestler's shows. Shows that belong to a single event have no sign, and are left out.
void SquadShows::Show(const CharacterDetails& details)
{
    const bool hasContract = details.m_IsAuthority && details.m_iCountAppliedFreeAgent > 0;
    objFreeAgentTimer->SetActive(hasContract);
    std::vector<eShowType> shows =
        hasContract && details.m_IsFreeAgentTypeActive ? std::vector{eShowType::FREE_AGENT} : details.m_ShowList;
    std::erase_if(shows, [](eShowType type) { return *PanelMenuSquadObject::GetShowSprite(type) == '\0'; });
    StopAllRoutines();
    Object().SetActive(!shows.empty() || hasContract);
    spriteShow->Object().SetActive(!shows.empty());
    labelShow->Object().SetActive(!shows.empty());
    // Without a show, only the clock of the free agent's contract is visible. The background of the show's sign would
    // lie behind the clock, so it becomes transparent.
    if (shows.empty()) return spriteShowBkg->SetColor(Color{});
    ShowType(shows.front());
    if (shows.size() > 1) StartRoutine(ToggleShow(std::move(shows)));
}

void SquadShows::ShowType(eShowType type)
{
    spriteShow->SetSpriteName(PanelMenuSquadObject::GetShowSprite(type));
    spriteShow->SetAlpha(1.0f);
    spriteShowBkg->SetColor(PanelMenuSquadObject::GetShowColor(type));
    labelShow->SetText(GameTexts::GetShowTypeName(type));
}

Routine SquadShows::ToggleShow(std::vector<eShowType> shows)
{
    constexpr float steadySeconds = 1.5f, fadeSeconds = 0.5f;
    for (size_t next = 1;; next = (next + 1) % shows.size()) {
        co_await Seconds(steadySeconds);
        TweenAlpha::Begin(spriteShow->Object(), fadeSeconds, 0.5f);
        co_await Seconds(fadeSeconds);
        ShowType(shows[next]);
    }
}

void SquadShows::OnButton_Show()
{
    const std::string& show = labelShow->Text();
    Popups::Open<PanelPopupOk>(show, Texts::Format("k_SHOW_INFO", show), false);
}
