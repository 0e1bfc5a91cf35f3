#include "localmp/session/InputWindow.h"

#include <algorithm>

bool InputWindow::Accepts(int64_t sequence)
{
    constexpr int64_t width = 64;
    if (sequence <= 0) return true;
    int64_t ahead = sequence - m_last;
    // this is the first press, or the other device has begun to count its presses anew
    if (m_last == 0 || ahead <= -width) {
        m_last = sequence;
        m_seen = 1;
    } else if (ahead > 0) {
        m_lost = static_cast<int>(std::min<int64_t>(m_lost + ahead - 1, INT32_MAX));
        m_seen = ahead >= width ? 1 : m_seen << ahead | 1;
        m_last = sequence;
    } else {
        uint64_t bit = uint64_t{1} << -ahead;
        if (m_seen & bit) return ++m_repeated, false;
        m_seen |= bit;
        m_lost = std::max(m_lost - 1, 0);
    }
    return true;
}
