#include "services/scoring/OssineActivityTracker.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "services/scoring/OssineScoringClient.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

constexpr const char* activityKey = "Ossine.Activity";

void OssineActivityTracker::Totals::Describe(Fields& f)
{
    MEMBERS(f, lootTypes, playSeconds, fightSeconds, matches, wins, payments);
}

OssineActivityTracker::OssineActivityTracker()
    : m_totals(PlayerPrefsManager::GetObject<Totals>(activityKey)), m_sessionStart(Time::RealSinceStart())
{}

void OssineActivityTracker::Save() const { PlayerPrefsManager::SetObject(activityKey, m_totals); }

void OssineActivityTracker::OnLootcaseOpened(const std::string& type)
{
    if (std::ranges::count(m_totals.lootTypes, type) > 0) return;
    m_totals.lootTypes.push_back(type);
    Save();
}

void OssineActivityTracker::OnMatchEnded(double seconds, bool isWon)
{
    m_totals.fightSeconds += seconds;
    ++m_totals.matches;
    if (isWon) ++m_totals.wins;
    Save();
}

void OssineActivityTracker::OnVirtualCurrencyEvent()
{
    ++m_totals.payments;
    Save();
}

double OssineActivityTracker::SessionSeconds() const
{
    return m_sessionStart < 0.0 ? 0.0 : Time::RealSinceStart() - m_sessionStart;
}

void OssineActivityTracker::OnPause(bool isPaused)
{
    m_totals.playSeconds += SessionSeconds();
    m_sessionStart = isPaused ? -1.0 : Time::RealSinceStart();
    Save();
}

void OssineActivityTracker::Fill(ScoringRequest& request) const
{
    request.LootDistinctTypes = static_cast<int>(m_totals.lootTypes.size());
    request.SessDurationTotal = m_totals.playSeconds + SessionSeconds();
    request.MatchAvgFightTime = m_totals.matches == 0 ? 0.0 : m_totals.fightSeconds / m_totals.matches;
    request.MatchWins = m_totals.wins;
    request.VPayCount = m_totals.payments;
}
