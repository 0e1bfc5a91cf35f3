// Characters whom some cards bring into the ring for one move. They don't belong to either team. Sits in the fight
// scene; the match holds it.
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
    /// Loads the guests for a team's decks. A missing guest is logged, and doesn't appear.
    void Initialiaze(const TagTeam& team);

    /// Returns the guest whom the card brings into the ring; null if it has none.
    SceneObject* GetGuestObject(const Card& card) const;
    void PlayGuest(const Card& card, int playerNum);
    void StopGuest(const Card& card);
    void SetAnimationSpeed(const Card& card, float speed);
    /// Moves the guests' clips on by one step of the fight.
    void Step();

    void Describe(Fields& f) override;

private:
    void Invite(const Card& card);
    AnimatorControl* Find(const Card& card) const;

    std::map<std::string, Ref<AnimatorControl>> m_charDict; // the loaded guests, by character name
};
