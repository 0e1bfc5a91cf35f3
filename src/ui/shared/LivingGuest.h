// A wrestler who stands beside a popup or a page: the one whom it is about, or else one of the player's, another one
// each time. Sits on the picture.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

#include <string>

class CharacterDetails;

class LivingGuest : public Component
{
public:
    bool isGlad = false;  // celebrates, for example because of a reward
    bool isReady = false; // before a match: leans towards the opponent, and is seen from the knees up
    /// Raised when this living wrestler should stand in the guest's picture.
    [[clang::no_destroy]] static inline constinit Event<const LivingGuest&, const CharacterDetails&> OnShown;

    /// The wrestler beside this popup.
    static LivingGuest& GuestBeside(const Component& popup) { return *popup.Object().GetInChildren<LivingGuest>(true); }
    void Show(const CharacterDetails& wrestler);

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;

private:
    std::string m_who; // the picture's name of the wrestler who is there; empty: nobody yet
};
