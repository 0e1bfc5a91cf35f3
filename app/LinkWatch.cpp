// `play --host`, and beside it `play --join`, with a window: the game begins as always, and from its menu on the two
// find each other and go into the ring by themselves. What the session says goes to the standard output.
#include "engine/scene/Scenes.h"
#include "game/arena/LinkedMatch.h"
#include "localmp/session/LocalMpSessionService.h"
#include "ui/framework/UIManager.h"

#include <cstdio>

namespace {

class LinkWatch : public Component
{
public:
    void OnFrame() override
    {
        m_isAwake |= UIManager::GetStateMenu() == UIManager::MenuState::HOME;
        if (!m_isAwake) return;
        LocalMpSessionService& session = LinkedMatch::Begin();
        LinkedMatch::Approach(session, plan);
        const std::string& status = session.Info().StatusMessage;
        if (std::exchange(m_told, status) == status) return;
        std::puts(status.c_str());
        std::fflush(stdout);
    }

    LinkedMatch::Plan plan;

private:
    bool m_isAwake = false; // the menu has been reached
    std::string m_told;
};

}

void WatchLink(const LinkedMatch::Plan& plan)
{
    SceneObject& object = SceneObject::Create("Link");
    Scenes::KeepAcrossLoads(object);
    object.Add<LinkWatch>().plan = plan;
}
