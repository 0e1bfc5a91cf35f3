// The picture behind a team manager.
// At rest: a layout with one.
#pragma once

#include "engine/scene/SceneObject.h"

class Picture;
enum class eTeamManagerName : int;

class PanelMenuMgrWidgetCard : public Component
{
public:
    Ref<Picture> textureCharacter;

    void Describe(Fields& f) override;
    /// Shows the manager's picture. Changes nothing if the game doesn't know the manager.
    void UpdateTeamManagerWidget(eTeamManagerName name);
};
