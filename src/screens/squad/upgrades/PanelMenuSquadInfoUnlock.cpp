/*
 * Slides a card in and out and remembers whether it is still waiting for a tap. The card is placed
 * below when the panel is being enabled, and ShowUnlock then moves it to its place. A tap only
 * clears the flag; whoever opened the panel has to watch UnlockActive and close it.
 */
#include "screens/squad/upgrades/PanelMenuSquadInfoUnlock.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"

LISTED_COMPONENT(PanelMenuSquadInfoUnlock);

// Where the card rests while hidden, relative to its parent.
static constexpr Vec3 below{0.0f, -2048.0f, 0.0f};

void PanelMenuSquadInfoUnlock::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, textureManager, objUnlock, labelUnlockTitle, labelUnlockInfo, spriteUnlock, spriteUnlockBkg,
            spriteUnlockBorder, &PanelMenuSquadInfoUnlock::OnButton_Skip);
    SKIPPED(f, _unlockActive);
}

void PanelMenuSquadInfoUnlock::SetUnlock(const Celebration& celebration)
{
    // The celebration must have an unlock; reading an empty one here is undefined.
    const Celebration::Unlock& unlock = *celebration.unlock;
    textureManager->SetTexture(celebration.portrait);
    textureManager->SetEnabled(celebration.portrait != nullptr);
    labelUnlockTitle->SetText(unlock.title);
    labelUnlockInfo->SetText(unlock.info);
    spriteUnlock->SetSpriteName(unlock.icon);
    spriteUnlockBkg->SetColor(unlock.fill);
    spriteUnlockBorder->SetColor(unlock.frame);
}

void PanelMenuSquadInfoUnlock::PrepareEnablePanel(bool) { objUnlock->SetLocalPosition(below); }

void PanelMenuSquadInfoUnlock::ShowUnlock()
{
    // Set at the start of the slide, so a tap during it already counts.
    _unlockActive = true;
    TweenPosition::Begin(*objUnlock, delayOn, Vec3(0.0f), {.ease = Ease::Out});
}

void PanelMenuSquadInfoUnlock::PrepareDisablePanel(bool instant)
{
    // Cleared here too, so that nobody goes on waiting for a tap when the panel is closed in
    // another way.
    _unlockActive = false;
    TweenPosition::Begin(*objUnlock, instant ? 0.0f : delayOff, below, {.ease = Ease::In});
}
