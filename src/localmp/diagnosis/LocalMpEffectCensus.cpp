/*
 * Writes a line to the fight's log for each notice, ability and arena event, and for effects,
 * sounds and camera looks that are new since the last check. Events arrive through the connections
 * that Install returns, while LogNewEffects has to search the scenes and compare what it finds
 * with the remembered state. Install clears that state, so it belongs before the first
 * LogNewEffects of a match.
 */
#include "localmp/diagnosis/LocalMpEffectCensus.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/EnumTable.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/cards/Card.h"
#include "fight/effects/VFXObject.h"
#include "fight/events/AbilityEvents.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/NoticeEvents.h"

#include <fmt/format.h>
#include <map>

namespace {

/// The components that show an effect or play a sound, each with its name.
using Shown = std::map<const Component*, std::string>;
// What the last call of LogNewEffects found. The component pointers serve only as keys and are
// never followed, so an entry may outlast its component.
struct Seen
{
    Shown effects, sounds;
    std::string look;
};
[[clang::no_destroy]] Seen seen;

/// Logs a line. It gets a mark if the fight runs this step again, since the step's effects aren't shown a second time.
template <class... Args> void Log(fmt::format_string<Args...> text, Args&&... args)
{
    // With a negative RoundBeganAt there is no step to count from, so the line is dropped. If the
    // round began at frame 300, a combo of 2 and 3 at frame 420 gives "e R+120 Combo 2 3", and "e~
    // R+120 Combo 2 3" when the step runs again.
    if (DeterminismMode::RoundBeganAt < 0) return;
    DeterminismMode::WriteFightLine(fmt::format("e{} R+{} {}", DeterminismMode::IsResimulating() ? "~" : "",
                                                DeterminismMode::FixedFrame - DeterminismMode::RoundBeganAt,
                                                fmt::format(text, std::forward<Args>(args)...)));
}

}

std::vector<Connection> LocalMpEffectCensus::Install()
{
    seen = {};
    std::vector<Connection> hears;
    // The handlers passed in here capture nothing, so they can outlive this call.
    const auto hear = [&](auto& event, auto handler) { hears.push_back(event.Connect(handler)); };
    hear(ArenaEvents::OnSetSPMomentEvent, [](bool isOn, eRarity rarity, eCardTier tier) {
        Log("SPMoment on={} rarity={} tier={}", isOn, static_cast<int>(rarity), static_cast<int>(tier));
    });
    hear(ArenaEvents::OnSetBigScreenEvent,
         [](auto state, bool isForced) { Log("BigScreen state={} flag={}", static_cast<int>(state), isForced); });
    hear(ArenaEvents::OnSetBigScreenTextEvent,
         [](const std::string& text, auto&&...) { Log("BigScreenText '{}'", text); });
    hear(ArenaEvents::OnSetBigScreenCountEvent, [](int count) { Log("BigScreenCount {}", count); });
    hear(NoticeEvents::OnUpdateMoveEvent,
         [](int player, const std::string& text, float) { Log("MoveBanner host=P{} '{}'", player, text); });
    hear(NoticeEvents::OnUpdateActionEvent,
         [](int player, const std::string& text, auto&&...) { Log("ActionText host=P{} '{}'", player, text); });
    hear(NoticeEvents::OnUpdateDamageEvent, [](int player, int amount, NoticeEvents::HitMark mark, bool isSum) {
        Log("Damage host=P{} {} crit={} tally={}", player, amount, mark == NoticeEvents::HitMark::Critical, isSum);
    });
    hear(NoticeEvents::OnUpdateComboEvent, [](int first, int second) { Log("Combo {} {}", first, second); });
    hear(NoticeEvents::OnShowCinematicEvent, [](const std::string& text, bool) { Log("CinematicBanner '{}'", text); });
    hear(NoticeEvents::OnHideCinematicEvent, [](bool) { Log("CinematicBannerHide"); });
    hear(AbilityEvents::OnAbilityInitEvent, [](int player, const Ptr<AbilityBase>& ability) {
        Log("start host=P{} {}", player, EnumText(ability->m_eAbility));
    });
    hear(AbilityEvents::OnAbilityEndEvent, [](int player, const Ptr<AbilityBase>& ability) {
        Log("end host=P{} {}", player, EnumText(ability->m_eAbility));
    });
    return hears;
}

/// Logs effects and sounds that weren't there a frame ago.
static void LogNew(const char* kind, Shown& before, Shown now)
{
    // A known component counts as new if its text has changed, so an effect object that is reused
    // for another effect gets another line.
    for (const auto& [component, what] : now)
        if (const auto last = before.find(component); last == before.end() || last->second != what)
            Log("{} {}", kind, what);
    // Replacing the whole map also forgets what has ended, so an effect that comes back after a
    // look without it is logged again.
    before = std::move(now);
}

static std::string LookOf(const Camera& camera)
{
    const SceneObject* parent = camera.Object().Parent();
    // The text is what gets compared, so rounding keeps tiny changes out of the log: fields of
    // view of 59.6 and 60.3 both read 60.
    return fmt::format("best={} timeScale={:.2f} cameraParent={} fov={:.0f}", camera.look != nullptr, Time::Scale(),
                       parent ? parent->Name() : "none", camera.fieldOfView);
}

void LocalMpEffectCensus::LogNewEffects()
{
    Shown playing, heard;
    for (const VFXObject* effect : Scenes::FindComponents<VFXObject>())
        if (!effect->IsAvailable()) playing[effect] = EnumText(effect->Playing());
    for (const AudioSource* source : Scenes::FindComponents<AudioSource>())
        if (source->IsPlaying()) heard[source] = source->Object().Name() + " " + source->Clip()->Name();
    // The maps are updated even while Log drops its lines. What began before the round and simply
    // goes on is therefore not logged as new once the round has begun.
    LogNew("effect", seen.effects, std::move(playing));
    LogNew("sound", seen.sounds, std::move(heard));
    const Camera* camera = Camera::Main();
    if (std::string now = camera ? LookOf(*camera) : ""; now != seen.look) {
        Log("look {}", now);
        seen.look = std::move(now);
    }
}
