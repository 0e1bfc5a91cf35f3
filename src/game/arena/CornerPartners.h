// Members who aren't in the ring stand outside the ropes, at their team's corner, and watch the match. These figures
// are only for drawing: the fighters themselves are hidden until they are tagged.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/SceneObject.h"

#include <string>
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
        Ref<ControlsScript> fighter; // the fighter that the figure represents
        std::string kind;            // the partner's class, as in the names of the clips
        int place = -1;              // number of the place, counted from the corner; -1: the fighter is in the ring
        float calling = 0.0f;        // seconds for which the partner still calls
    };
    /// Lets the partner stand at the ropes, or call for the tag there.
    void StandAtRopes(Partner& partner) const;
    void MoveToCorner(Partner& partner) const;
    static Vec3 PlaceOf(const Partner& partner);
    Vec3 WithRoomBeside(const Partner& partner) const;
    void Call(int player);
    /// Lets the waiting partners of a fighter who has thrown the opponent cheer, and the others fear.
    void ReactToThrow(const KRNCharacterInfo* thrower);

    Connections m_listening;
    bool m_areCalled = false;
    int m_winner = 0; // the player who has won; 0 before the match is decided
    std::vector<Partner> m_partners;
};
