// Says beside a button of the fight's screen which key does the same, or which buttons of the gamepad, in the words of
// the device that the player uses. Layouts place it: Component/ButtonHint.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

#include <vector>

class KeyCap;
enum class eButton : int;
struct ButtonFace;

class FightButtonHint : public Component
{
public:
    enum class Kind : int
    {
        Special, // the cheapest
        Signature,
        Super,
        Tag,
        Tag2,
        Manager,
        Pause,
        AutoPlay,
        Run,
        Strike,
        Block,
        Assist
    };

    // Set by the layout.
    Kind kind = Kind::Special;
    Ref<KeyCap> first;
    Ref<KeyCap> second;

    /// For one of the three specials.
    void SetSpecial(eButton button);
    void SetKind(Kind shown);

    void OnActivated() override;
    void OnDeactivated() override { m_device = {}; }
    void Describe(Fields& f) override;

private:
    std::vector<ButtonFace> Faces() const;
    void Refresh();

    Connection m_device;
};
const EnumTable& NamesOf(FightButtonHint::Kind);
