#include "screens/story/PanelPopupEpisodeUnlocked.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/effects/StarBurst.h"

LISTED_COMPONENT(PanelPopupEpisodeUnlocked);

void PanelPopupEpisodeUnlocked::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelInfo, labelIndex, labelNews, vfxUnlock);
}

void PanelPopupEpisodeUnlocked::ShowPopup(int story)
{
    labelTitle->SetText(Texts::Get("k_STORY_UNLOCKED_STORY_TITLE"));
    labelInfo->SetText(Texts::Get("k_STORY_EX_TITLE"));
    labelNews->SetText(Texts::Get("k_STORY_UNLOCKED_STORY_INFO"));
    labelIndex->SetText(std::to_string(story + 1));
    labelIndex->SetEnabled(false);
}

void PanelPopupEpisodeUnlocked::OnOpened() { StartRoutine(DelayedShowPopup()); }
void PanelPopupEpisodeUnlocked::OnUncovered() { labelIndex->SetEnabled(true); }

Routine PanelPopupEpisodeUnlocked::DelayedShowPopup()
{
    constexpr float untilNumber = 0.35f, untilSound = 0.5f;
    co_await Seconds(untilNumber);
    vfxUnlock->Play();
    labelIndex->SetEnabled(true);
    labelIndex->Object().SetLocalScale(Vec3(1.6f));
    TweenScale::Begin(labelIndex->Object(), untilNumber, Vec3(1.0f), {.ease = Ease::BackOut});
    co_await Seconds(untilSound);
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Badge_Unlock");
}
