#include "engine/Engine.h"

#include "engine/data/DataTypes.h"
#include "engine/net/MainThread.h"
#include "engine/net/ThreadPool.h"
#include "engine/input/Input.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"

static EngineOptions& Current()
{
    static auto* options = new EngineOptions;
    return *options;
}

void Engine::Start(const EngineOptions& options)
{
    Current() = options;
    // Each system registers its types and connects to the phases of the loop here.
    MainThread::Start();
    RegisterDataTypes();
    Input::Start();
}

const EngineOptions& Engine::Options() { return Current(); }

int Engine::Run()
{
    double last = Time::RealSinceStart();
    while (!Loop::IsQuitting()) {
        double now = Time::RealSinceStart();
        Loop::Frame(static_cast<float>(now - last));
        last = now;
    }
    return 0;
}

void Engine::End()
{
    Loop::Shutdown();
    ThreadPool::End();
    MainThread::End();
    Input::End();
}
