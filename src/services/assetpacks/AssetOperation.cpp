/*
 * Runs asset operations on the main thread, spread over frames. Start posts the operation until
 * there is time for it, WaitForCompletion runs it at once, and both end in Finish, which tells the
 * listeners.
 */
#include "services/assetpacks/AssetOperation.h"

#include "engine/base/program/Log.h"
#include "engine/net/MainThread.h"
#include "engine/scene/Time.h"

/// Whether another asset may be loaded in this frame: the first one always may, others only if the earlier ones took
/// little time.
static bool IsTimeLeft()
{
    constexpr double mostSeconds = 0.004;
    static int frame = -1;
    static double begun = 0.0;
    // The first call in a frame starts the clock; later ones pass for 4 ms.
    if (std::exchange(frame, Time::FrameCount()) == Time::FrameCount())
        return Time::RealSinceStart() - begun < mostSeconds;
    begun = Time::RealSinceStart();
    return true;
}

void AssetOperation::Start()
{
    MainThread::Post([self = shared_from_this()] {
        if (self->IsDone() || IsTimeLeft())
            self->WaitForCompletion();
        else
            self->Start();
    });
}

Until AssetOperation::WaitUntilDone()
{
    return Until([self = shared_from_this()] { return self->IsDone(); });
}

void AssetOperation::WaitForCompletion()
{
    if (m_isDone) return;
    std::string error = Run();
    if (!error.empty()) Log::Warning(error);
    Finish(std::move(error));
}

void AssetOperation::Release()
{
    Drop();
    // A call still posted by Start then finds the operation done and doesn't run it.
    if (!m_isDone) Finish("released before it began");
}

void AssetOperation::Finish(std::string error)
{
    // A listener may give up the last reference to this object while Completed is being raised.
    auto keepAlive = shared_from_this();
    m_isDone = true;
    m_error = std::move(error);
    Completed.Raise(*this);
}
