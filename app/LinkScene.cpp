// Two copies of the game meet: `play --host`, and beside it `play --join`. They get ready and start a match by
// themselves; its fight isn't part of it. The same lines go to the standard output, for runs without a window.
#include "engine/data/Text.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Label.h"
#include "game/arena/LinkedMatch.h"
#include "localmp/session/LocalMpSessionService.h"

#include <cstdio>

namespace {

LinkedMatch::Plan plan;

class LinkWatch : public Component
{
public:
    void OnCreated() override
    {
        m_session = &LinkedMatch::Begin(plan);
        m_starts = m_session->OnStartMatch.Connect([this](const LocalMpProtocol::StartMatchPayload&) {
            m_session->NotifyMatchStarted();
            m_session->ReportLocalFightLoaded();
        });
        m_label = UiRoot::Get().Object().FindDeep("labelLink")->Get<Label>();
    }

    void OnFrame() override
    {
        LinkedMatch::Approach(*m_session, plan);
        Tell(m_session->Info().StatusMessage);
    }

private:
    void Tell(const std::string& status)
    {
        if (std::exchange(m_told, status) == status) return;
        std::puts(status.c_str());
        std::fflush(stdout);
        m_lines.push_back(status);
        if (m_lines.size() > 12) m_lines.erase(m_lines.begin());
        m_label->SetText(Text::Join(m_lines, "\n"));
    }

    LocalMpSessionService* m_session = nullptr;
    Connection m_starts;
    Ref<Label> m_label;
    std::string m_told;
    std::vector<std::string> m_lines;
};

Routine BuildLink(Scene&)
{
    Camera& camera = UiRoot::Get().GetCamera();
    camera.clearsColor = true;
    camera.background = {0.08f, 0.1f, 0.2f, 1.0f};
    Templates::Make("Gallery/Link", UiRoot::Get().Object());
    SceneObject::Create("Link").Add<LinkWatch>();
    co_return;
}

}

void RegisterLinkScene(const LinkedMatch::Plan& wanted)
{
    plan = wanted;
    Scenes::Register("Link", BuildLink);
}
