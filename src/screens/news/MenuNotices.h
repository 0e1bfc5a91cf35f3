// Shows notices in all menus: what the player has achieved or received, what others have won, and new phases of a cage
// tournament (the mode VEXHOLD). The component belongs to the UIManager's object.
#pragma once

#include "backend/QV_Login.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <optional>

enum class eVexholdPhases : int;

class MenuNotices : public Component
{
public:
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void ShowNewLevel();
    void AnnounceCage();
    void RemindOfAccount();
    void ListenToOthers(float seconds);
    void ShowNews(const std::string& text);

    Connection m_earning, m_opening, m_signingIn, m_showingModes, m_showingInvites, m_showingQuests,
        m_showingCollections, m_showingAlliance;
    std::optional<QV_Login> m_found; // the player's other account, as long as they haven't chosen whether to use it
    // the last known phase of the player's cage tournament (Vexhold); NONE: the player isn't in one
    eVexholdPhases m_cagePhase{};
    float m_untilLook = 0.0f;  // seconds until this component looks for news again
    float m_untilNews = 10.0f; // seconds until the next news of other players
};
