// Tells the player in every menu what has happened meanwhile: what he has done or got, what others have won, and when a
// cage tournament goes on. Beside the UIManager.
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
    void TellOfLevel();
    void AnnounceCage();
    void RemindOfAccount();
    void ListenToOthers(float seconds);
    void Announce(const std::string& text);

    Connection m_earning, m_opening, m_signingIn, m_showingModes, m_showingInvites, m_showingQuests,
        m_showingCollections, m_showingAlliance;
    std::optional<QV_Login> m_found; // his account, to which he hasn't changed yet
    eVexholdPhases m_cagePhase{};    // none: no tournament of his
    float m_untilLook = 0.0f;        // seconds, as the next one
    float m_untilNews = 10.0f;       // of others
};
