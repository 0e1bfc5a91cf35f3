/*
 * Limits what piles up on a slow link, both before sending and after receiving. Enqueue sorts
 * messages into two queues, and TryDequeue empties the reliable one first, so a reliable message
 * can overtake an unreliable one. Once the reliable queue has overflowed, messages of both sorts
 * are dropped until Reset.
 */
#include "localmp/transports/radio/BtQueues.h"

#include <algorithm>

constexpr size_t MostReliable = 256, MostUnreliable = 8;
constexpr size_t PileSize = 8;

static bool IsNewsOf(const BtFrame& a, const BtFrame& b)
{
    return a.Channel == b.Channel && a.Payload.substr(0, 1) == b.Payload.substr(0, 1);
}

void BtSendQueue::Enqueue(BtFrame frame)
{
    // With 256 reliable messages waiting, the next one sets the flag and is itself dropped.
    m_overflowed |= frame.Reliable && m_reliable.size() == MostReliable;
    m_dropped += m_overflowed;
    if (m_overflowed) return;
    if (frame.Reliable) return m_reliable.push_back(std::move(frame));
    // The newer message takes the older one's place in the queue, so a kind that changes often
    // still gets its turn.
    auto older = std::ranges::find_if(m_unreliable, [&](const BtFrame& waiting) { return IsNewsOf(frame, waiting); });
    if (older != m_unreliable.end()) {
        *older = std::move(frame);
        ++m_replaced;
        return;
    }
    if (m_unreliable.size() == MostUnreliable) {
        m_unreliable.pop_front();
        ++m_dropped;
    }
    m_unreliable.push_back(std::move(frame));
}

std::optional<BtFrame> BtSendQueue::TryDequeue()
{
    std::deque<BtFrame>& next = m_reliable.empty() ? m_unreliable : m_reliable;
    if (next.empty()) return std::nullopt;
    BtFrame frame = std::move(next.front());
    next.pop_front();
    return frame;
}

void BtSendQueue::Reset()
{
    m_reliable.clear();
    m_unreliable.clear();
    m_overflowed = false;
}

std::vector<BtFrame> WithoutOldNews(std::vector<BtFrame> frames)
{
    if (frames.size() < PileSize) return frames;
    std::vector<BtFrame> kept; // the messages that are kept, the newest one first
    for (auto frame = frames.rbegin(); frame != frames.rend(); ++frame) {
        // Since the loop runs backwards, `kept` holds later messages than this one. A reliable one
        // among them doesn't outdate an unreliable one.
        auto isNewer = [&](const BtFrame& newer) { return !newer.Reliable && IsNewsOf(newer, *frame); };
        if (frame->Reliable || std::ranges::none_of(kept, isNewer)) kept.push_back(std::move(*frame));
    }
    std::ranges::reverse(kept);
    return kept;
}
