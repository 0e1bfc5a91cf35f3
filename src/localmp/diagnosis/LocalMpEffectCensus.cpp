#include "localmp/diagnosis/LocalMpEffectCensus.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/EnumTable.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/cards/Card.h"
#include "fight/events/AbilityEvents.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/NoticeEvents.h"

#include <fmt/format.h>

namespace {

/// A step that runs again marks its lines: what was shown before isn't shown once more.
template <class... Args> void Log(fmt::format_string<Args...> text, Args&&... args)
{
    if (DeterminismMode::RoundBeganAt < 0) return;
    DeterminismMode::WriteFightLine(fmt::format("e{} R+{} {}", DeterminismMode::IsResimulating() ? "~" : "",
                                                DeterminismMode::FixedFrame - DeterminismMode::RoundBeganAt,
                                                fmt::format(text, std::forward<Args>(args)...)));
}

}

std::vector<Connection> LocalMpEffectCensus::Install()
{
    std::vector<Connection> hears;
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
         [](int player, const std::string& text, float) { Log("ActionText host=P{} '{}'", player, text); });
    hear(NoticeEvents::OnUpdateDamageEvent, [](int player, int amount, bool isCritical, bool isSum) {
        Log("Damage host=P{} {} crit={} tally={}", player, amount, isCritical, isSum);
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
