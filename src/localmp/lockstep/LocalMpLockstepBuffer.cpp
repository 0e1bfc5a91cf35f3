/*
 * Stores masks and events by player and step without overwriting them: a repeated report is only
 * compared with the first, so a resent packet changes nothing and a contradiction shows up as
 * Conflict.
 */
#include "localmp/lockstep/LocalMpLockstepBuffer.h"

#include <algorithm>

// A negative delay counts as 0. With 3, steps 1 to 3 are known at once, and ContiguousThrough
// starts at 3.
LocalMpLockstepBuffer::LocalMpLockstepBuffer(int delay) : Delay(std::max(delay, 0))
{
    for (int player : {1, 2})
        for (int frame = 1; frame <= Delay; ++frame) Put(player, frame, 0);
}

LocalMpLockstepBuffer::PutResult LocalMpLockstepBuffer::Put(int player, int frame, uint16_t mask)
{
    if (frame < 1) return PutResult::Ignored;
    auto& [masks, events, contiguous] = Of(player);
    const auto index = static_cast<size_t>(frame - 1);
    if (masks.size() <= index) masks.resize(index + 1);
    if (masks[index]) return masks[index] == mask ? PutResult::Same : PutResult::Conflict;
    // If steps 1, 2 and 4 are known, `contiguous` is 2; adding step 3 moves it to 4.
    masks[index] = mask;
    while (contiguous < std::ssize(masks) && masks[static_cast<size_t>(contiguous)]) ++contiguous;
    return PutResult::Added;
}

LocalMpLockstepBuffer::PutResult LocalMpLockstepBuffer::PutEvents(int player, int frame, Events events)
{
    if (frame < 1) return PutResult::Ignored;
    auto [known, isNew] = Of(player).events.try_emplace(frame, events);
    if (isNew) return PutResult::Added;
    return known->second == events ? PutResult::Same : PutResult::Conflict;
}

std::optional<uint16_t> LocalMpLockstepBuffer::TryGet(int player, int frame) const
{
    if (frame < 1) return uint16_t(0);
    const auto& masks = Of(player).masks;
    return frame <= std::ssize(masks) ? masks[static_cast<size_t>(frame - 1)] : std::nullopt;
}

// An empty result doesn't tell whether the player decided nothing or the events haven't arrived
// yet.
const LocalMpLockstepBuffer::Events& LocalMpLockstepBuffer::EventsAt(int player, int frame) const
{
    static const Events none;
    const auto& events = Of(player).events;
    const auto found = events.find(frame);
    return found == events.end() ? none : found->second;
}
