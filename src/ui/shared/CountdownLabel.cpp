/*
 * Counts down to a moment and writes the remaining time on the label. Show stores the end and
 * writes the text at once; OnFrame then keeps it up to date until the time is over, stops and
 * calls the callback. An m_end of 0 means that no countdown is running.
 */
#include "ui/shared/CountdownLabel.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Label.h"
#include "game/GameManager.h"

#include <algorithm>
#include <utility>

LISTED_COMPONENT(CountdownLabel);

void CountdownLabel::Describe(Fields& f)
{
    MEMBERS(f, captionKey, isShort);
    SKIPPED(f, m_end, m_shown, m_then);
}

void CountdownLabel::Show(int64_t end, std::function<void()> then)
{
    m_end = end;
    // No remaining time is ever -1, so the text is written anew even if the new end leaves as many
    // seconds as the old one.
    m_shown = -1;
    m_then = std::move(then);
    ShowTimeLeft();
}

void CountdownLabel::Stop() { m_end = 0; }

std::string CountdownLabel::TextOfSeconds(int64_t seconds) const
{
    constexpr int64_t hour = 3600, day = 24 * hour;
    // For example, 93600 seconds give 1 day, and the remainder of 7200 gives 2 hours.
    return isShort && seconds >= day ? Texts::Format("k_TIME_DAYS_SHORT", seconds / day, seconds % day / hour)
                                     : Utility::GetTimeString(seconds);
}

int64_t CountdownLabel::ShowTimeLeft()
{
    // ten years in seconds; if more time is left, none is shown
    constexpr int64_t forGood = int64_t{10} * 365 * 24 * 3600;
    int64_t left = std::max<int64_t>(m_end - GameManager::TimeInSeconds(), 0);
    // The label is only set when the number of seconds has changed, not in every frame.
    if (left != std::exchange(m_shown, left)) {
        const std::string caption = captionKey.empty() ? "" : Texts::Get(captionKey) + " ";
        Object().Get<Label>()->SetText(left < forGood ? caption + TextOfSeconds(left) : "");
    }
    return left;
}

void CountdownLabel::OnFrame()
{
    if (m_end == 0 || ShowTimeLeft() > 0) return;
    Stop();
    // The callback may call Show again. Stopping and emptying m_then beforehand keeps the new end
    // and the new callback from being wiped out.
    if (auto then = std::exchange(m_then, nullptr)) then();
}
