/*
 * Waits for the player's touch, plays the button sound and reports to the UIManager that the intro
 * is complete; the panel doesn't close itself here.
 */
#include "ui/title/PanelMenuIntro.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/ListedComponent.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Sound.h"
#include "ui/framework/UIManager.h"

LISTED_COMPONENT(PanelMenuIntro);

void PanelMenuIntro::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, &PanelMenuIntro::OnButton_Touch);
}

void PanelMenuIntro::OnButton_Touch()
{
    Sound::PlayOnce(Resources::Load<AudioClip>("sounds/UiButton"));
    UIManager::SetIntroComplete(true);
}
