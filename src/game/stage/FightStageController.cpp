/*
 * Shows a picture for the game mode on the arena's big screen, and slides the wrestlers on and off
 * the stage. `SetSides` has to come before any slide: it notes the wrestlers and their resting
 * places, which `Mirror` can flip and from which `PlayAnim` works out where a slide starts and
 * ends.
 */
#include "game/stage/FightStageController.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/tweens/Tweens.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/BigScreen.h"
#include "game/RemoteSwitches.h"

#include <algorithm>
#include <span>

void FightStageController::Describe(Fields& f) { SKIPPED(f, m_sides, m_isPlayerOut, _mode); }

// --- The big screen

namespace {

struct Background
{
    std::initializer_list<eGameMode> modes;
    const char* rays; // the picture with rays in the mode's colour
};
using enum eGameMode;
const Background backgrounds[] = {
    {{STORY_MODE}, "Red"},
    {{PVE_EVENT, CAMPAIGN_EVENT}, "Violet"},
    {{PVP_DEFENSE, PVP_EVENT, PVP_RIVAL}, "Blue"},
    {{ALLIANCE_DEFENSE, ALLIANCE_EVENT, ALLIANCE_RIVAL, ALLIANCE_WAR}, "Green"},
    {{ROAD_TO_GLORY}, "Amber"},
};

}

void FightStageController::SetBackground(eGameMode mode)
{
    // Stores the new mode and compares it with the old one, so a repeated mode doesn't load the
    // picture again.
    if (mode == std::exchange(_mode, mode)) return;
    const auto* arena = Scenes::FindComponent<ArenaManager>();
    if (!arena || !arena->m_mainScreen) return;
    const auto* background = std::ranges::find_if(
        backgrounds, [mode](const Background& each) { return std::ranges::count(each.modes, mode); });
    // Modes missing from the table get an empty screen, even with the special theme, which is
    // checked only afterwards.
    if (background == std::end(backgrounds)) return arena->m_mainScreen->Clear();
    // no text, since the wrestlers in front would hide it
    const char* rays = RemoteSwitches::Get().IsSpecialThemeEnabled ? "Violet" : background->rays;
    arena->m_mainScreen->ShowPicture(Resources::Load<Texture>(std::string("21_BigScreen/") + rays));
}

// --- Stepping in and out

void FightStageController::SetSides(SceneObject& player, SceneObject& opponent)
{
    // The player must come first, since `PlayAnim` takes just the first side for the player's own
    // clips. Both must be at rest, because their current positions become their places.
    m_sides = {Side{player, player.LocalPosition()}, Side{opponent, opponent.LocalPosition()}};
}

void FightStageController::Mirror()
{
    // Changes only the stored places; the wrestlers themselves move with the next `PlayAnim`.
    for (Side& side : m_sides) side.place.x = -side.place.x;
}

void FightStageController::PlayAnim(std::string_view clip)
{
    constexpr float metres = 2.2f, seconds = 0.35f;
    const bool isIn = clip == "Entry" || clip == "PlayerSlideIn";
    // A clip that is neither "Entry" nor one of the player's slides sends both wrestlers out.
    const size_t count = clip.starts_with("PlayerSlide") ? 1 : m_sides.size();
    m_isPlayerOut = clip == "PlayerSlideOut";
    if (isIn)
        AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE,
                                           clip == "Entry" ? "Transition_Characters_Entry" : "Transition_Characters");
    for (const Side& side : std::span(m_sides).first(count)) {
        if (!side.object) continue;
        // Away from the middle: a place at x = -1 gives -3.2, one at x = 1 gives 3.2.
        const Vec3 away = side.place + Vec3(side.place.x < 0.0f ? -metres : metres, 0.0f, 0.0f);
        if (isIn) side.object->SetLocalPosition(away);
        TweenPosition::Begin(*side.object, seconds, isIn ? side.place : away, {.ease = isIn ? Ease::Out : Ease::In});
    }
}
