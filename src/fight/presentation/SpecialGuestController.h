// Third persons whom some cards bring into the ring for the length of a move. They fight in neither team. Sits in the
// fight scene; the match holds it.
#pragma once

#include "engine/scene/Component.h"

#include <map>
#include <string>

class AnimatorControl;
class Card;
class TagTeam;

class SpecialGuestController : public Component
{
public:
    /// Loads those whom the decks of a team need. A missing one is logged, and never comes.
    void Initialiaze(const TagTeam& team);

    /// Null without one.
    SceneObject* GetGuestObject(const Card& card) const;
    void PlayGuest(const Card& card, int playerNum);
    void StopGuest(const Card& card);
    void SetAnimationSpeed(const Card& card, float speed);
    /// One step of the fight.
    void Step();

    void Describe(Fields& f) override;

private:
    void Invite(const Card& card);
    AnimatorControl* Find(const Card& card) const;

    std::map<std::string, Ref<AnimatorControl>> m_charDict; // by their names
};
