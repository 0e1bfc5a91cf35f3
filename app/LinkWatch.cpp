// `play --host` and `play --join`, with windows: the game starts as usual, and its menu opens at the lobby, where one
// program offers a match and the other one looks for it. The session's events are written to the standard output.
#include "engine/scene/Scenes.h"
#include "game/arena/LinkedMatch.h"
#include "localmp/session/LocalMpSessionRuntime.h"
#include "localmp/session/LocalMpSessionService.h"
#include "screens/localmp/LocalMpLobby.h"
#include "screens/localmp/PanelMenuMultiplayerHostJoin.h"
#include "ui/framework/UIManager.h"

#include <cstdio>

namespace {

class LinkWatch : public Component
{
public:
    void OnFrame() override
    {
        const bool isHome = UIManager::GetStateMenu() == UIManager::MenuState::HOME;
        if (isHome && !std::exchange(m_isAwake, true))
            PanelMenuMultiplayerHostJoin::Show(eMultiplayerConnectionType::WIFI);
        LocalMpLobby* lobby = LocalMpLobby::Get();
        if (lobby && !std::exchange(m_hasBegun, true)) Begin(*lobby);
        if (const LocalMpSessionService* session = LocalMpSessionRuntime::Current())
            PrintStatus(session->Info().StatusMessage);
    }

    LinkedMatch::Plan plan;

private:
    void Begin(LocalMpLobby& lobby)
    {
        if (plan.isHost)
            lobby.Host();
        else if (plan.hostAddress.empty())
            lobby.Join();
        else
            lobby.JoinAddress(plan.hostAddress, plan.hostPort);
    }
    void PrintStatus(const std::string& status)
    {
        if (std::exchange(m_told, status) == status) return;
        std::puts(status.c_str());
        std::fflush(stdout);
    }

    bool m_isAwake = false; // whether the game has reached its menu
    bool m_hasBegun = false;
    std::string m_told;
};

}

void WatchLink(const LinkedMatch::Plan& plan)
{
    SceneObject& object = SceneObject::Create("Link");
    Scenes::KeepAcrossLoads(object);
    object.Add<LinkWatch>().plan = plan;
}
