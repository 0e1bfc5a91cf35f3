#include "modes/versus/SquadIncome.h"

#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"

#include <algorithm>

static constexpr const char *incomeEnd = "b;", *intervalEnd = "c;", *tag = "pvpSquadData";

void SquadIncome::Intiate(int64_t now, double coins)
{
    *this = {};
    if (coins <= 0.0) return;
    CountFrom(now);
    m_coins = coins;
    m_state = eState::ACTIVE;
}

void SquadIncome::CountFrom(int64_t now)
{
    m_start = m_collected = now;
    m_end = now + GameVariables::Instance().VersusSquad.ClaimCoinsTimeSec;
}

void SquadIncome::Update(int64_t now, double coins)
{
    if (m_state != eState::ACTIVE) return;
    // the clock was ahead when the squad began to earn coins, so the time for that begins anew
    if (now < m_start) CountFrom(now);
    const int64_t interval = std::max<int64_t>(GameVariables::Instance().VersusSquad.CoinGenerationRateSec, 1);
    const int64_t intervals = std::max<int64_t>(std::min(now, m_end) - m_collected, 0) / interval;
    m_coinsCollected += m_coins * static_cast<double>(intervals);
    m_collected += intervals * interval;
    m_coins = coins;
    if (now >= m_end) m_state = eState::CLAIM;
}

namespace {

struct Interval
{
    int64_t &collected, start, end;
    double &coins, &coinsCollected;

    void Pack(PackedText& f)
    {
        f(end, -1);
        f(coins, 0.0);
        f(coinsCollected, 0.0);
        f(start, -1);
        f(collected, -1);
        int state = coins > 0.0 ? 0 : -1;
        f(state, -1);
        f.SkipField(tag);
        f.SkipField(); // an empty last part, since the text ends with a separator
    }
};

}

void SquadIncome::Pack(PackedText& f)
{
    int64_t left = m_end < 0 ? -1 : m_end - m_start;
    f(m_end, -1);
    f(left, -1);
    f(m_start, 0);
    f(m_state, eState::NONE);
    f.SkipField(tag);
    Interval interval{m_collected, m_start, m_end, m_coins, m_coinsCollected};
    f.Part([&] { return PackedText::Write(intervalEnd, interval); },
           [&](const std::string& text) { return PackedText::Read(text, intervalEnd, interval); });
    f.SkipField();
}

std::string SquadIncome::Pack() const { return PackedText::Write(incomeEnd, *this); }
bool SquadIncome::Load(const std::string& text) { return text.empty() || PackedText::Read(text, incomeEnd, *this); }
