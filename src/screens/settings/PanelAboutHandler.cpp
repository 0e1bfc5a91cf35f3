#include "screens/settings/PanelAboutHandler.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "screens/settings/PanelMenuSettingMultipleToggleObject.h"

LISTED_COMPONENT(PanelAboutHandler);

void PanelAboutHandler::Describe(Fields& f)
{
    MEMBERS(f, picture, markerGrid, textures, autoImageScrollTime, imageFadeTime,
            &PanelAboutHandler::OnImageButtonClick, &PanelAboutHandler::OnButtonClick);
    SKIPPED(f, currIndex, m_untilNext);
}

void PanelAboutHandler::OnActivated()
{
    currIndex = 0;
    Show();
    TweenAlpha::Begin(picture->Object(), 0.0f, 1.0f);
}

void PanelAboutHandler::Show()
{
    m_untilNext = autoImageScrollTime;
    picture->SetTexture(Resources::Load<Texture>(textures.at(static_cast<size_t>(currIndex))));
    markerGrid->SetActiveIndex(currIndex);
}

void PanelAboutHandler::OnFrame()
{
    if ((m_untilNext -= Time::Delta()) <= 0.0f) OnImageButtonClick();
}

void PanelAboutHandler::OnImageButtonClick() { OnButtonClick((currIndex + 1) % static_cast<int>(textures.size())); }

void PanelAboutHandler::OnButtonClick(int index)
{
    currIndex = index;
    m_untilNext = autoImageScrollTime + imageFadeTime;
    TweenAlpha::Begin(picture->Object(), imageFadeTime, 0.0f, {.then = [this] {
                          Show();
                          TweenAlpha::Begin(picture->Object(), imageFadeTime, 1.0f);
                      }});
}
