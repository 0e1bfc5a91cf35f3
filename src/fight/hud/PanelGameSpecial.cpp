#include "fight/hud/PanelGameSpecial.h"

#include "core/balancing/GameVariables.h"
#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/ui/Widgets.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TaughtFight.h"
#include "fight/hands/Hands.h"
#include "fight/hands/Presses.h"
#include "fight/hud/HudSides.h"
#include "fight/hud/PanelGameSpecialEnergyObject.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/hud/manager/PanelGameManagerObject.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"

#include <algorithm>

namespace {

ControlsScript* FighterOn(bool isLeft) { return KRN::GetControlsScript(HudSides::PlayerOn(isLeft)); }

float FullEnergy(const ControlsScript& fighter)
{
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const FightBase* fight = GameManager::CurrentFight();
    if (fight && fight->m_matchType == eMatchType::SUBMISSION) return variables.m_MaxEnergySubmission;
    const EnergySystem* energy = fighter.MyEnergySystem();
    return energy ? energy->m_maxEnergy : variables.m_MaxEnergy;
}

bool IsCharging(const ControlsScript& fighter)
{
    return fighter.currentMove && fighter.currentMove->m_chargeType != eChargeType::NONE;
}

eButton SlotOf(eMoveType type)
{
    if (type == eMoveType::SUPER) return eButton::MOVE_1;
    if (type == eMoveType::SIGNATURE) return eButton::MOVE_2;
    return type == eMoveType::SPECIAL_MOVE ? eButton::MOVE_3 : eButton::MAX;
}

}

void PanelGameSpecial::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, objPlayer, objOpponent, gridSpecials, gridSpecialsOpponent, energyPlayer, energyOpponent, objManager);
    SKIPPED(f, specialObjects, specialOpponentObjects, m_margin);
}

void PanelGameSpecial::InitializePanel()
{
    specialObjects = Make("03_UI_Assets/Prefabs/Game/PanelGameSpecialObject", *gridSpecials, true);
    specialOpponentObjects =
        Make("03_UI_Assets/Prefabs/Game/PanelGameSpecialOpponentObject", *gridSpecialsOpponent, false);
    objManager->Init();
    energyPlayer->InitEnergy(true);
    energyOpponent->InitEnergy(false);
    FitWindow();
    untilDestroyed.Add(Screen::SizeChanged(), this, &PanelGameSpecial::FitWindow);
    FitDevice();
    untilDestroyed.Add(DeviceInUse::Changed(), this, &PanelGameSpecial::FitDevice);
    untilDestroyed.Add(OnSpecialResetEvent, this, &PanelGameSpecial::OnSpecialReset);
    untilDestroyed.Add(OnSpecialReversalEvent, this, &PanelGameSpecial::OnSpecialReversal);
    // Without any answer to a press in vain, the button would seem broken.
    untilDestroyed.Add(OnPressLostEvent, this, [this](eButton button, eRefusal why) {
        for (const auto& special : specialObjects)
            if (special->Map() == button) special->Refuse(why);
    });
    untilDestroyed.Add(OnSpecialShowEvent, this, &PanelGameSpecial::OnSpecialShow);
    untilDestroyed.Add(OnToggleCinematicEvent, this,
                       [this](bool toggle, float time) { TweenAlpha::Begin(Object(), time, toggle ? 0.0f : 1.0f); });
    untilDestroyed.Add(OnDeactivateSPMove, this,
                       [this](eMoveType type, bool isPlayer) { SetBlocked(type, isPlayer, true); });
    untilDestroyed.Add(OnActivateSPMove, this,
                       [this](eMoveType type, bool isPlayer) { SetBlocked(type, isPlayer, false); });
}

void PanelGameSpecial::FitWindow()
{
    m_margin.KeepFromEdges({&energyPlayer->Object()}, {objPlayer.Get(), objOpponent.Get()});
}

/// Makes the player's buttons as small as the device allows, since they lie over the ring. Only thumbs need large ones.
void PanelGameSpecial::FitDevice()
{
    constexpr float forThumbs = 0.85f, small = 0.66f, words = 0.9f;
    const float scale = DeviceInUse::Current() == DeviceKind::Touch ? forThumbs : small;
    objPlayer->SetLocalScale(Vec3(scale));
    // small buttons stand further apart, since their names don't shrink with them
    constexpr float apart = 196.0f, smallApart = 228.0f;
    gridSpecials->cellWidth = scale == small ? smallApart : apart;
    gridSpecials->Reposition();
    for (const auto& button : specialObjects) button->ScaleWords(words / scale, gridSpecials->cellWidth);
}

/// Makes the buttons of one side. That of the greatest special is next to the screen's edge.
PanelGameSpecial::Buttons PanelGameSpecial::Make(const char* path, Grid& grid, bool isLeft)
{
    Buttons buttons = Templates::MakeMany<PanelGameSpecialObject>(path, grid.Object(), INIT_SPECIALS, "Special_{0}");
    for (size_t i = 0; i < buttons.size(); ++i) {
        const size_t slot = isLeft ? i : buttons.size() - 1 - i;
        buttons[i]->InitSpecial(static_cast<int>(slot), specialButtons[slot], isLeft);
    }
    return buttons;
}

PanelGameSpecialObject* PanelGameSpecial::GetSpecialObject(int index) const
{
    return specialObjects.at(static_cast<size_t>(index)).Get();
}

int PanelGameSpecial::GetSpecialCount() const
{
    return static_cast<int>(std::ranges::count_if(specialObjects, [](const auto& button) { return button->Ready(); }));
}

Grid& PanelGameSpecial::GridOf(bool isLeft) const { return isLeft ? *gridSpecials : *gridSpecialsOpponent; }

void PanelGameSpecial::PrepareEnablePanel(bool) { OnSpecialReset(true, true); }

void PanelGameSpecial::LoadSpecials(bool isLeft)
{
    const ControlsScript* fighter = FighterOn(isLeft);
    const Ptr<MoveMapBase> moves = fighter ? fighter->GetMyMoveMap() : nullptr;
    if (!moves) return;
    std::vector<float> costs;
    for (const auto& button : isLeft ? specialObjects : specialOpponentObjects) {
        const Ptr<Card> card = moves->GetCard(button->Map());
        if (card) costs.push_back(card->m_cost);
        card ? button->EnableSpecial(*card, Presses::ForbiddenBy(*fighter, button->Map())) : button->DisableSpecial();
        if (button->objWinWith) button->objWinWith->SetActive(card && card == moves->GetCardToWinWith());
    }
    GridOf(isLeft).Reposition();
    (isLeft ? energyPlayer : energyOpponent)->LoadThresholds(costs, FullEnergy(*fighter));
}

Routine PanelGameSpecial::DelayedUpdateSpecial()
{
    while (KRN::p1ControlsScript && KRN::p2ControlsScript) {
        UpdateButtons();
        co_await NextFrame();
    }
}

/// Shows the buttons again as soon as the charge or special that has hidden them is over.
void PanelGameSpecial::UpdateButtons()
{
    const bool isFrozen = KRN::IsInCinematicMode() || KRN::IsInSpecial();
    for (const auto& button : specialObjects) button->ShowAwaited(Hands::Of(KRN::localPlayer).Awaits(button->Map()));
    for (const bool isLeft : {true, false}) {
        const EnergySystem* energy = FighterOn(isLeft)->MyEnergySystem();
        if (!energy) continue;
        const bool hasSpecials = !TaughtFight::HidesSpecials(HudSides::PlayerOn(isLeft));
        PanelGameSpecialEnergyObject& bar = isLeft ? *energyPlayer : *energyOpponent;
        bar.Object().SetActive(hasSpecials);
        bar.UpdateEnergy(energy->m_energy, energy->IsLocked());
        if (isFrozen) continue;
        if (!IsCharging(*FighterOn(isLeft))) ShowButtons(isLeft, hasSpecials);
        const bool mayPress = Hands::Of(HudSides::PlayerOn(isLeft)).MayBeginSpecial();
        for (const auto& button : isLeft ? specialObjects : specialOpponentObjects)
            button->UpdateSpecial(energy->m_energy, isLeft && TaughtFight::Forbids(button->Map()), mayPress);
    }
}

void PanelGameSpecial::OnSpecialReset(bool player, bool opp)
{
    for (const bool isLeft : {true, false}) {
        if (!(HudSides::PlayerOn(isLeft) == 1 ? player : opp)) continue;
        for (const auto& button : isLeft ? specialObjects : specialOpponentObjects) button->ReversalSpecial(0.0f);
        LoadSpecials(isLeft);
    }
    StopAllRoutines();
    if (Object().IsActive()) StartRoutine(DelayedUpdateSpecial());
}

void PanelGameSpecial::OnSpecialReversal(eButton button, float time)
{
    const bool isOffered = IsSpecial(button);
    // shows the buttons while they can reverse the opponent's special; after that, hides them until the special ends
    if (isOffered || KRN::IsInSpecial()) gridSpecials->Object().SetActive(isOffered);
    objManager->Show(false);
    for (const Buttons* side : {&specialObjects, &specialOpponentObjects})
        for (const auto& special : *side) isOffered ? special->Darken() : special->ReversalSpecial(0.0f);
    for (const auto& special : specialObjects)
        if (isOffered && special->Map() == button) special->ReversalSpecial(time);
}

void PanelGameSpecial::OnSpecialShow(bool show, int num)
{
    const int slot = num == 0 ? 0 : HudSides::SlotOf(num);
    if (slot != 2) ShowButtons(true, show);
    if (slot != 1) ShowButtons(false, show);
}

void PanelGameSpecial::ShowButtons(bool isLeft, bool isShown)
{
    GridOf(isLeft).Object().SetActive(isShown);
    if (isLeft) objManager->Show(isShown);
}

void PanelGameSpecial::SetBlocked(eMoveType type, bool isPlayer, bool isBlocked)
{
    for (const auto& button : HudSides::IsLeft(isPlayer) ? specialObjects : specialOpponentObjects)
        if (button->Map() == SlotOf(type)) button->SetBlocked(isBlocked);
}
