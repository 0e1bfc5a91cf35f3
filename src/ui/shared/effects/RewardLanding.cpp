/*
 * Begin attaches the component to a tile, reads its number and starts Land, which drops the tile,
 * lights the flare and counts up. Finish breaks this off and sets the final state. The number must
 * be read before Land starts, because Land's first step overwrites the label with 0.
 */
#include "ui/shared/effects/RewardLanding.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

void RewardLanding::Describe(Fields& f) { SKIPPED(f, m_number); }

/// The number that the tile shows below the picture; 0 if it shows something else there.
static int NumberOn(const PanelMenuItemObject& tile)
{
    // The label must match the formatted number exactly, so a label with other text around it
    // gives 0 and isn't counted.
    for (const int number : {tile.Info()->Value, tile.Info()->Quantity})
        if (tile.labelInfo->Text() == Texts::Fill("{0:n0}", number)) return number;
    return 0;
}

void RewardLanding::Begin(PanelMenuItemObject& tile, Widget& flare)
{
    auto& landing = tile.Object().GetOrAdd<RewardLanding>();
    landing.StopAllRoutines();
    landing.m_number = NumberOn(tile);
    landing.StartRoutine(landing.Land(flare));
}

void RewardLanding::Finish(PanelMenuItemObject& tile)
{
    auto* landing = tile.Object().Get<RewardLanding>();
    if (!landing) return;
    landing->StopAllRoutines();
    landing->ShowNumber(1.0f);
    // With 0, a further call of Finish leaves the label alone.
    landing->m_number = 0;
    TweenScale::Begin(tile.Object(), 0.0f, Vec3(1.0f));
}

void RewardLanding::ShowNumber(float share)
{
    if (m_number > 0)
        Get<PanelMenuItemObject>()->labelInfo->SetText(
            Texts::Fill("{0:n0}", ToInt(static_cast<float>(m_number) * share)));
}

Routine RewardLanding::Land(Ref<Widget> flare)
{
    constexpr float falling = 0.14f, counting = 0.3f, high = 1.5f, flaring = 0.55f;
    ShowNumber(0.0f);
    Object().SetLocalScale(Vec3(high));
    TweenScale::Begin(Object(), falling, Vec3(1.0f), {.ease = Ease::In});
    co_await Seconds(falling);
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Gold");
    // The next tile may land after 0.36 seconds, while this flare still fades for 0.55, so each
    // landing resets it completely.
    flare->Object().SetPosition(Object().Position());
    flare->Object().SetLocalScale(Vec3(0.5f));
    flare->SetAlpha(1.0f);
    TweenScale::Begin(flare->Object(), flaring, Vec3(1.3f), {.ease = Ease::Out});
    TweenAlpha::Begin(flare->Object(), flaring, 0.0f, {.ease = Ease::In});
    for (float passed = 0.0f; passed < counting; passed += Time::Delta()) {
        ShowNumber(passed / counting);
        co_await NextFrame();
    }
    // The loop ends before the share reaches 1, so the exact number is set here.
    ShowNumber(1.0f);
}
