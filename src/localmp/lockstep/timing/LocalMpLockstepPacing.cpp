#include "localmp/lockstep/timing/LocalMpLockstepPacing.h"

#include <algorithm>
#include <fmt/format.h>
#include <utility>

int8_t LocalMpLockstepPacing::ToWire(int advantage) { return static_cast<int8_t>(std::clamp(advantage, -127, 127)); }

void LocalMpLockstepPacing::Observe(int localAdvantage, int remoteAdvantage)
{
    const float sample = static_cast<float>(localAdvantage - remoteAdvantage) * 0.5f;
    if (!std::exchange(HasSample, true))
        Advantage = MinAdvantage = MaxAdvantage = sample;
    else
        Advantage += (sample - Advantage) * Smoothing;
    MinAdvantage = std::min(MinAdvantage, Advantage);
    MaxAdvantage = std::max(MaxAdvantage, Advantage);
    ++Samples;
    ++m_stepsSinceSkip;
    if (Advantage > ForgiveAbove) DebtForgiven += std::exchange(Debt, 0);
}

bool LocalMpLockstepPacing::ShouldSkip()
{
    if (!HasSample || Debt > 0 || Advantage <= PaceAbove || m_stepsSinceSkip < PaceEvery) return false;
    ++PacingSkips;
    m_stepsSinceSkip = 0;
    return true;
}

void LocalMpLockstepPacing::OnHeld()
{
    if (!HasSample) return;
    if (Advantage > ForgiveAbove) {
        ++DebtForgiven;
    } else if (Debt >= MaxDebt) {
        ++DebtDropped;
    } else {
        MaxDebtSeen = std::max(MaxDebtSeen, ++Debt);
    }
}

bool LocalMpLockstepPacing::TryTakeDebt()
{
    if (Debt < 1) return false;
    --Debt;
    ++DebtRepaid;
    return true;
}

std::string LocalMpLockstepPacing::Describe() const
{
    return fmt::format("adv={:.2f} advMin={:.2f} advMax={:.2f} samples={} debt={} maxDebt={} repaid={} forgiven={} "
                       "dropped={} paced={}",
                       Advantage, MinAdvantage, MaxAdvantage, Samples, Debt, MaxDebtSeen, DebtRepaid, DebtForgiven,
                       DebtDropped, PacingSkips);
}
