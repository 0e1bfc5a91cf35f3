/*
 * Wraps an epoll instance, whose descriptor a Socket owns. Add ties a descriptor to the caller's
 * pointer, and Wait hands back the pointers of those that are ready, at most 512 per call.
 */
#include "engine/net/SocketWatch.h"

#include <array>
#include <cerrno>
#include <sys/epoll.h>

SocketWatch::SocketWatch() : m_watch(epoll_create1(EPOLL_CLOEXEC)) {}

void SocketWatch::Add(int descriptor, For what, void* who) const
{
    epoll_event event{};
    // epoll reports errors and hang-ups even if no event is asked for, so Nothing still learns of
    // them.
    event.events = what == For::Reading ? EPOLLIN : what == For::Writing ? EPOLLOUT : 0;
    event.data.ptr = who;
    // Tries to change an entry first, and adds one only if epoll doesn't know the descriptor.
    if (epoll_ctl(m_watch.Descriptor(), EPOLL_CTL_MOD, descriptor, &event) != 0 && errno == ENOENT)
        epoll_ctl(m_watch.Descriptor(), EPOLL_CTL_ADD, descriptor, &event);
}

std::vector<void*> SocketWatch::Wait(int milliseconds) const
{
    std::array<epoll_event, 512> events;
    const int count = epoll_wait(m_watch.Descriptor(), events.data(), static_cast<int>(events.size()), milliseconds);
    std::vector<void*> who;
    // If the wait fails or is interrupted, count is -1 and the result is empty.
    for (int i = 0; i < count; ++i) who.push_back(events[static_cast<size_t>(i)].data.ptr);
    return who;
}
