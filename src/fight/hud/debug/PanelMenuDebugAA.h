// For developers: changes a wrestler's assist abilities. In development builds, F3 opens it while a team of several is
// chosen, and each further F3 shows the next wrestler of both sides.
#pragma once

#include "ui/framework/PanelBase.h"

class CharacterDetails;
class Label;

class PanelMenuDebugAA : public PanelBase
{
public:
    Ref<Label> heading;
    Ref<SceneObject> root;

    /// Shows the assist abilities of the character. Returns false if it has none.
    bool Setup(const CharacterDetails& who);
    void OnClose() { Disable(true); }
    void Describe(Fields& f) override;
};
