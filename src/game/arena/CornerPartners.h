// Whoever isn't in the ring himself stands outside the ropes, at his team's corner, and follows the match. These
// figures are only looked at: the fighters themselves wait out of sight until they are tagged.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

#include <vector>

class ControlsScript;
class KRNCharacterInfo;

class CornerPartners : public Component
{
public:
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    struct Partner
    {
        Ref<SceneObject> figure;
        int player;
        Ref<ControlsScript> fighter; // himself
        int place = -1;              // from the corner on; -1: he is in the ring
    };
    void TakePlace(Partner& partner) const;
    static Vec3 PlaceOf(const Partner& partner);
    void Call(int player);
    /// Those of his who wait are glad of a throw of his.
    void Cheer(const KRNCharacterInfo* thrower);

    Connections m_listening;
    bool m_areCalled = false;
    std::vector<Partner> m_partners;
};
