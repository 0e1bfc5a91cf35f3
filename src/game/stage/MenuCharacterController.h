// A wrestler on the menu's stage: stands in guard, looks at the other one, and celebrates an improvement.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/kinds/eCharacterColors.h"
#include "ui/shared/MenuManager.h"

#include <string>

class ObjectTemplate;
class WaitingFighter;

class MenuCharacterController : public Component
{
public:
    /// Sets the figure, whose looks may differ from the character's current outfit.
    void InitUnit(const std::string& mesh, std::shared_ptr<ObjectTemplate> looks, eCharacterColors kind);
    bool IsUnit(const std::string& mesh) const { return mesh == _mesh; }
    void EnableUnit(SceneObject& base);
    void DisableUnit() { Object().SetActive(false); } // At rest: nothing calls this yet
    void AnimUnit(MenuManager::eCharAnimStates state);
    /// Looks at the other wrestler, or at the camera if there is none.
    void LookAt(SceneObject* other, SceneObject& camera);

    void Describe(Fields& f) override;

private:
    std::string _mesh;
    eCharacterColors m_kind = eCharacterColors::BRAWLER;
    Ref<WaitingFighter> m_fighter;
};
