// A wrestler on the menu's stage: he stands in guard at his place, looks at whoever is there, and celebrates when he
// has got better.
#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/shared/MenuManager.h"

#include <string>

class ObjectTemplate;
class WaitingFighter;

class MenuCharacterController : public Component
{
public:
    /// In the looks of that figure, which needn't be what he wears.
    void InitUnit(const std::string& mesh, std::shared_ptr<ObjectTemplate> looks, bool isHeavy);
    bool IsUnit(const std::string& mesh) const { return mesh == _mesh; }
    void EnableUnit(SceneObject& base);
    void DisableUnit() { Object().SetActive(false); }
    void AnimUnit(MenuManager::eCharAnimStates state);
    /// At that one or, if he stands alone, at the camera.
    void LookAt(SceneObject* other, SceneObject& camera);

    void Describe(Fields& f) override;

private:
    std::string _mesh;
    bool m_isHeavy = false; // how he moves
    Ref<WaitingFighter> m_fighter;
};
