/*
 * Connects the two fighters to the exchanged inputs of a lockstep match. Install gives each
 * fighter a lockstep input controller and a touch controller for its hands, and registers
 * BothPlayers with Decisions. From then on local decisions go out through Send, and ApplyDecisions
 * applies both players' inputs for the current step. Uninstall gives the earlier controllers back.
 */
#include "localmp/lockstep/LocalMpLockstepWire.h"

#include "engine/scene/SceneObject.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/InputTouchController.h"
#include "fight/hands/KRNController.h"
#include "localmp/lockstep/LocalMpLockstepInputController.h"
#include "localmp/lockstep/LocalMpLockstepQte.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"

#include <array>

namespace {

struct Side
{
    Ptr<LocalMpLockstepInputController> input;
    Ref<InputTouchController> hands; // controls the fighter by the player's `Hands`, on both devices
    Ref<AbstractInputController> previousHuman;
    bool wasCpu = false;
};
struct Wiring
{
    // Declared before the sides, so it is destroyed after them; the input controllers are made in
    // it.
    Heap heap;
    std::array<Side, 2> sides;
};
std::unique_ptr<Wiring>& Installed()
{
    static auto& wiring = *new std::unique_ptr<Wiring>;
    return wiring;
}

class BothPlayers final : public Decisions::Exchange
{
    void Send(const Decision& decision) override
    {
        // A verdict of a quick-time event takes its own way and must not be added to the input a
        // second time.
        if (LocalMpLockstepQte::SendIfVerdict(decision)) return;
        if (LocalMpLockstepLocalInput* input = LocalMpLockstepStream::Local())
            LocalMpLockstepInputController::AddDecision(decision, *input);
    }
    void ApplyDecisions() override
    {
        const LocalMpLockstepBuffer* buffer = LocalMpLockstepStream::Buffer();
        const int frame = LocalMpLockstepStream::Frame();
        if (!buffer || frame < 1) return;
        // Events of both players come first, then overdue quick-time events end, and only then the
        // controllers update. The fixed order, player 1 before player 2, keeps both devices in the
        // same state.
        for (int player : {1, 2}) LocalMpLockstepStream::ApplyEvents(player, frame);
        LocalMpLockstepQte::EndOverdue();
        for (int player : {1, 2}) LocalMpLockstepWire::For(player)->DoFixedUpdate(*buffer, frame);
    }
};

void Replace(Side& side, KRNController& controller, int player)
{
    side.input = Installed()->heap.Make<LocalMpLockstepInputController>(player);
    // Must be read before SetHumanController below, or PutBack would have nothing to return to.
    side.previousHuman = controller.GetHumanController();
    side.wasCpu = std::exchange(controller.isCPU, false);
    side.hands = &controller.Object().Add<InputTouchController>();
    side.hands->SetPlayer(player);
    controller.SetHumanController(side.hands.Get());
}

void PutBack(Side& side, KRNController* controller)
{
    // Gives the fighter the controller back that it had before the match, unless the fight has given it another one in
    // the meantime.
    if (controller && side.hands && controller->GetHumanController() == side.hands.Get() && side.previousHuman) {
        controller->SetHumanController(side.previousHuman.Get());
        controller->isCPU = side.wasCpu;
    }
    if (side.hands) side.hands->Destroy();
}

}

Result<void> LocalMpLockstepWire::Install()
{
    Uninstall();
    // Checks both controllers before changing either, so a failure leaves no fighter half
    // replaced.
    for (int player : {1, 2})
        if (!KRN::GetController(player))
            return Failure{"player " + std::to_string(player) + " controller is null at fight setup"};
    Installed() = std::make_unique<Wiring>();
    for (int player : {1, 2})
        Replace(Installed()->sides[static_cast<size_t>(player - 1)], *KRN::GetController(player), player);
    // Static, because Decisions is given a pointer that must stay valid after this function
    // returns.
    static BothPlayers exchange;
    Decisions::SetExchange(&exchange);
    return {};
}

void LocalMpLockstepWire::Uninstall()
{
    if (!Installed()) return;
    // Comes first, since ApplyDecisions uses the result of For without a null check.
    Decisions::SetExchange(nullptr);
    for (int player : {1, 2}) PutBack(Installed()->sides[static_cast<size_t>(player - 1)], KRN::GetController(player));
    Installed().reset();
}

LocalMpLockstepInputController* LocalMpLockstepWire::For(int player)
{
    if (!Installed() || player < 1 || player > 2) return nullptr;
    return Installed()->sides[static_cast<size_t>(player - 1)].input.Get();
}
