#include "fight/hud/results/ExperienceBar.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "ui/shared/effects/StarBurst.h"

namespace {

constexpr float fillSeconds = 0.7f;
constexpr float popSeconds = 0.3f;

const XpLevels& Experience() { return PlayerData::Current().m_XpLevels; }

}

int ExperienceBar::LevelNow() const { return Experience().GetCurrentXpLevel(); }
int64_t ExperienceBar::PointsNow() const { return Experience().m_CurrentXp; }
int64_t ExperienceBar::PointsToLeave(int level) const { return Experience().GetXpLimit(level); }
std::string ExperienceBar::NameOf(int level) const { return Texts::Format("k_PLAYER_LEVEL", level); }

/// Returns how full the bar is for these points; for the last level, it is always full.
float ExperienceBar::PartOf(int level, int64_t points) const
{
    const int64_t limit = PointsToLeave(level);
    return limit > 0 ? static_cast<float>(points) / static_cast<float>(limit) : 1.0f;
}

void ExperienceBar::Describe(Fields& f)
{
    MEMBERS(f, labelLevel, labelXp, barXp, burst);
    SKIPPED(f, m_level, m_climbing);
}

void ExperienceBar::Show(int level, int64_t xp)
{
    m_level = level;
    labelLevel->SetText(NameOf(level));
    const int64_t limit = PointsToLeave(level);
    labelXp->SetText(limit > 0 ? Texts::Format("k_XP_TO_NEXT", NameOf(level + 1), xp, limit) : Texts::Get("k_MAX"));
    barXp->SetValue(PartOf(level, xp));
}

void ExperienceBar::Rewind()
{
    StopAllRoutines();
    Object().SetActive(PlayerData::Exists());
    if (!PlayerData::Exists()) return;
    const XpLevels& levels = Experience();
    if (levels.previousXpLevel >= 0)
        Show(levels.previousXpLevel, levels.previousXp);
    else
        Show(LevelNow(), PointsNow());
}

void ExperienceBar::Fill(bool stopsAtLevel)
{
    if (IsActive()) m_climbing = StartRoutine(Climb(stopsAtLevel));
}

void ExperienceBar::Finish()
{
    StopAllRoutines();
    TweenProgressBar::Begin(barXp->Object(), 0.0f, 0.0f);
    Show(LevelNow(), PointsNow());
}

Routine ExperienceBar::Climb(bool stopsAtLevel)
{
    while (m_level < LevelNow()) {
        const float seconds = fillSeconds * (1.0f - barXp->Value());
        TweenProgressBar::Begin(barXp->Object(), seconds, 1.0f, {.ease = Ease::In});
        co_await Seconds(seconds);
        if (stopsAtLevel) co_return;
        Show(m_level + 1, 0);
        AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
        burst->Play();
        labelLevel->Object().SetLocalScale(Vec3(1.6f));
        TweenScale::Begin(labelLevel->Object(), popSeconds, Vec3(1.0f), {.ease = Ease::Out});
    }
    const float before = barXp->Value();
    Show(m_level, PointsNow());
    const float now = barXp->Value();
    barXp->SetValue(before);
    TweenProgressBar::Begin(barXp->Object(), fillSeconds, now, {.ease = Ease::Out});
    co_await Seconds(fillSeconds);
}
