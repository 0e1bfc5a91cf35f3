// For developers: turns what a wrestler does for his partners. In development builds, F3 opens it while a team of
// several is put together, and each further F3 goes on to the next wrestler of both sides.
#pragma once

#include "ui/framework/PanelBase.h"

class CharacterDetails;
class Label;

class PanelMenuDebugAA : public PanelBase
{
public:
    Ref<Label> heading;
    Ref<SceneObject> root;

    /// False for somebody who doesn't help.
    bool Setup(const CharacterDetails& who);
    void OnClose() { Disable(true); }
    void Describe(Fields& f) override;
};
