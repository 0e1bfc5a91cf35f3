#include "fight/hud/quicktime/PanelGameQTETap.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Gestures.h"
#include "engine/scene/Time.h"
#include "engine/ui/Widgets.h"
#include "fight/engine/KRN.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float tapIntroSeconds = 0.1f;
constexpr float shakeSeconds = 0.09f;
constexpr float tapPopSeconds = 0.3f;
constexpr float popScale = 1.1f;

}

void PanelGameQTETap::Describe(Fields& f)
{
    PanelGameQTEObject::Describe(f);
    MEMBERS(f, meterMaxVal, incrementVal, decementVal, decrementAfterTime, minDamValue, maxDamValue, shake, progressBar,
            descLabel, damageLabel, widgetContainer, textContainer);
    SKIPPED(f, m_isPlayersMove, m_isActive, m_meter, m_beforeDrain);
}

void PanelGameQTETap::EnableQTE(EventType type, float seconds, const QTEInfo& info)
{
    PanelGameQTEObject::EnableQTE(type, seconds, info);
    m_isPlayersMove = info.IsPlayerPin;
    descLabel->SetText(Texts::Get(m_isPlayersMove ? "k_DAMAGE" : "k_DEFENSE"));
    m_meter = 0.0f;
    m_isActive = false;
    DisplayMeter();
    progressBar->SetValue(0.0f, false);
    StopAllRoutines();
    StartRoutine(Race(seconds));
}

int PanelGameQTETap::CurrentDamage() const
{
    constexpr float normal = 100.0f;
    const float more = std::lerp(minDamValue, maxDamValue, m_meter / meterMaxVal) - normal;
    return static_cast<int>(m_isPlayersMove ? normal + more : normal - more);
}

void PanelGameQTETap::DisplayMeter() { damageLabel->SetText(Texts::Fill("{0}%", CurrentDamage())); }

Routine PanelGameQTETap::Race(float seconds)
{
    m_touches.Add(Gestures::On(GestureKind::TouchStart), this, [this](const Gesture&) { OnControllerPress(); });
    co_await Seconds(tapIntroSeconds);
    m_isActive = true;
    for (float left = seconds; left > 0.0f && m_meter < meterMaxVal; left -= Time::Delta()) {
        m_beforeDrain -= Time::Delta();
        if (m_beforeDrain <= 0.0f) m_meter = std::max(m_meter - decementVal * Time::Delta(), 0.0f);
        progressBar->SetValue(std::lerp(progressBar->Value(), m_meter / meterMaxVal, 0.5f), false);
        DisplayMeter();
        co_await NextFrame();
    }
    m_isActive = false;
    m_touches.Clear();
    Report(EventResult::SUCCESS, CurrentDamage(), true);
}

void PanelGameQTETap::OnControllerPress()
{
    if (KRN::isPaused() || !m_isActive) return;
    m_beforeDrain = decrementAfterTime;
    m_meter = std::min(m_meter + incrementVal, meterMaxVal);
    textContainer->SetLocalScale(Vec3(1.0f));
    TweenScale::Begin(*textContainer, tapPopSeconds, Vec3(popScale));
    widgetContainer->SetLocalX(shake);
    TweenPosition::Begin(*widgetContainer, shakeSeconds, Vec3(0.0f), {.ease = Ease::ElasticOut});
}
