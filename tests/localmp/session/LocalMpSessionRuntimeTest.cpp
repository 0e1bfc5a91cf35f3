/*
 * Shuts a session down and counts the devices on the in-memory air during two frames: the ended
 * session still exists in the first and is gone in the second.
 */
#include "localmp/session/LocalMpSessionRuntime.h"

#include "engine/scene/Loop.h"
#include "localmp/session/LocalMpSessionService.h"
#include "support/links/MemoryTransport.h"

#include <gtest/gtest.h>

TEST(LocalMpSessionRuntime, AnEndedSessionCanBeAskedThroughTheNextFrame)
{
    MemoryAir air;
    LocalMpSessionRuntime::Begin(std::make_unique<MemoryTransport>(air));
    LocalMpSessionRuntime::Shutdown();
    size_t sessions = 0;
    Connection frames = Loop::Animate().Connect([&] { sessions = air.devices.size(); });
    Loop::Frame(0.02f);
    EXPECT_EQ(sessions, 1);
    Loop::Frame(0.02f);
    EXPECT_EQ(sessions, 0);
}
