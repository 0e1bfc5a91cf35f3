#include "game/stage/MenuCharacterController.h"

#include "engine/base/Fields.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/presentation/WaitingFighter.h"
#include "game/arena/CrowdMood.h"
#include "game/arena/WatchfulHead.h"

void MenuCharacterController::Describe(Fields& f) { MEMBERS(f, _mesh, m_kind, m_fighter); }

void MenuCharacterController::InitUnit(const std::string& mesh, std::shared_ptr<ObjectTemplate> looks,
                                       eCharacterColors kind)
{
    _mesh = mesh;
    m_kind = kind;
    m_fighter = Object().Add<WaitingFighter>();
    m_fighter->looks = std::move(looks);
    m_fighter->StandAs(kind);
    m_fighter->secondsBetween = 14.0f;
    m_fighter->secondsToFirst = 9.0f;
    CrowdMood::CheerForGesturesOf(*m_fighter);
    Object().Add<WatchfulHead>();
}

void MenuCharacterController::EnableUnit(SceneObject& base)
{
    Object().SetParent(&base, false);
    Object().SetLocalPosition(Vec3(0.0f));
    Object().SetLocalRotation({1.0f, 0.0f, 0.0f, 0.0f});
    Object().SetActive(true);
    if (auto* accessories = Object().GetInChildren<QuickCharacterController>()) accessories->ManageAccessoriesMenu();
}

void MenuCharacterController::AnimUnit(MenuManager::eCharAnimStates state)
{
    using enum MenuManager::eCharAnimStates;
    if (state == OnUpgrade) m_fighter->Show(WaitingFighter::IsHeavy(m_kind) ? "TauntHeavy" : "TauntLight");
    if (state == OnUnlock) m_fighter->Show(WaitingFighter::IsHeavy(m_kind) ? "VictoryPower" : "Victory");
}

void MenuCharacterController::LookAt(SceneObject* other, SceneObject& camera)
{
    auto& head = *Get<WatchfulHead>();
    head.watched = other ? *other : camera;
    // looking at another wrestler, the head turns only slightly, so that the face stays visible to the player
    head.widestTurn = other ? 10.0f : 45.0f;
}
