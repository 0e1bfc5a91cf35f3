// A scene that shows moves as in a match: `play --scene Specials --wrestlers Titan:Falcon`. Each wrestler in turn
// performs all strikes and then the other moves, while the opponent holds still, except for one special that the
// opponent reverses. Teams also change places: `--wrestlers Titan+Oak:Falcon+Baker`.
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/Reversals.h"
#include "fight/hands/Presses.h"
#include "fight/kinds/eMyButton.h"

namespace {

struct Repertoire : Component
{
    static constexpr eMyButton strikes[] = {
        eMyButton::Tap_1,   eMyButton::Tap_2,   eMyButton::Tap_3,   eMyButton::Tap_4,   eMyButton::Tap_5,
        eMyButton::Swipe_1, eMyButton::Swipe_2, eMyButton::Swipe_3, eMyButton::Swipe_4, eMyButton::Swipe_5,
        eMyButton::Swipe_6, eMyButton::Swipe_7, eMyButton::Swipe_8};
    static constexpr eButton others[] = {eButton::TAG,    eButton::MOVE_3, eButton::MOVE_2, eButton::MOVE_2,
                                         eButton::MOVE_3, eButton::CHARGE, eButton::MOVE_1, eButton::MOVE_2};
    static constexpr size_t count = std::size(strikes) + std::size(others);
    // Numbers of two moves: the one that the opponent reverses, and the last one, in which the opponent is tired enough
    // to be pinned.
    static constexpr size_t reversed = std::size(strikes) + 1, pinned = count - 1;
    size_t next = 0;
    int player = 1;
    int restingFrames = 0;

    void OnStarted() override { Scenes::Load("Fight"); }
    void OnFrame() override
    {
        if (!KRN::newRoundCasted || !KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
        for (int side : {1, 2}) TindraRandomAI::Of(side)->DisableAIDecisions(true);
        constexpr int pause = 20;
        restingFrames = IsResting(1) && IsResting(2) ? restingFrames + 1 : 0;
        if (restingFrames >= pause) StepFight();
        if (next == reversed + 1)
            for (eButton answer : Reversals::Offered(Fighter(3 - player))) Decisions::AddPress(3 - player, answer);
    }

private:
    static ControlsScript& Fighter(int side) { return *KRN::GetControlsScript(side); }
    static bool IsResting(int side)
    {
        return !Fighter(side).currentMove && Fighter(side).currentSubState == SubStates::Resting;
    }

    void StepFight()
    {
        constexpr float reach = 1.25f;
        restingFrames = 0;
        if (std::abs(Fighter(1).Object().Position().x - Fighter(2).Object().Position().x) > reach)
            return Decisions::AddPress(player, eButton::DASH_FORWARD);
        HealthManager& health = *Fighter(3 - player).m_healthManager;
        health.m_CurrentHealth = health.m_FullHealth * (next < pinned ? 1.0f : 0.1f);
        for (int side : {1, 2}) Fighter(side).MyEnergySystem()->fillEnergy();
        if (next < std::size(strikes))
            Presses::Play(player, eButton::TAP, false, strikes[next]);
        else
            Decisions::AddPress(player, others[next - std::size(strikes)]);
        if (++next < count) return;
        next = 0;
        player = 3 - player;
    }
};

Routine BuildSpecials(Scene&)
{
    SceneObject& repertoire = SceneObject::Create("Repertoire");
    repertoire.Add<Repertoire>();
    Scenes::KeepAcrossLoads(repertoire);
    co_return;
}

}

void RegisterSpecialsGallery() { Scenes::Register("Specials", BuildSpecials); }
