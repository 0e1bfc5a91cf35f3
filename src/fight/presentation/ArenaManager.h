// The arena during a fight: its big screen, light and ropes, and the places of its effects. It reacts to the events
// that the fight raises.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "engine/base/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"
#include "fight/events/ArenaEvents.h"
#include "fight/presentation/HallLight.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

class ArensVfxDock;
class BigScreen;
class CharacterDetails;
class LegacyAnimation;
class LightRing;
class MeshRenderer;
class MultiRopeController;
class ParticleSystem;
class Texture;

class ArenaManager : public Component, public ArenaEvents
{
public:
    Ref<BigScreen> m_mainScreen;
    Ref<MultiRopeController> m_multiRopeController;
    Ref<ArensVfxDock> m_arenaVFXDocks;
    // Parts of the arena that specials light up; the glows are only for the rarest wrestlers.
    Ref<MeshRenderer> m_matRenderer;
    Ref<ParticleSystem> m_SpecialMomentVFX;
    Ref<LightRing> m_ringOfLight;
    Ref<SceneObject> m_mainScreenGlow, m_mainScreenGlow_6Star, m_mainScreenGlow_7Star, m_mainScreenFX_7Star;
    std::vector<Ref<SceneObject>> m_turnOffOnLow; // hidden with plain graphics
    std::vector<Ref<SceneObject>> RingObjects;    // hidden while a prop that can break replaces the ring
    bool IsRingAnimationLoaded = false;           // set when the match uses the ring's animations

    /// Whether the bell has rung and nobody has won yet. All words are on the HUD then, and the big screen only shows
    /// pictures: ropes and bodies would cross its letters out.
    static bool IsBeingFought();
    /// The character's picture for the big screen. The rarest characters have special ones; null if there is none.
    static std::shared_ptr<Texture> FaceOf(const CharacterDetails& character);
    /// Lowers the props of the match around the ring.
    void PlayModifierIntro();
    /// The light to which the arena fades.
    const HallLight::State& WantedLight() const { return m_wantedLight; }
    void OnStarted() override;
    void Describe(Fields& f) override;

private:
    void SetDefaultJumbotron() const;
    void LoadArenaModifier();
    void OnAnimateModifier(const std::string& clip) const;
    void OnSetBigScreen(BigScreenState state, bool force);
    void ShowOnScreen();
    void OnSetBigScreenText(const std::string& text, Color color, float delay, float seconds);
    void ShowLateText();
    void OnSetBigScreenCount(int count);
    void OnBigScreenShatter() const;
    /// A special's moment, during which the hall is dark.
    struct Moment
    {
        bool isOn = false;
        eRarity rarity{};
        eCardTier tier{};
        bool operator==(const Moment&) const = default;
    };
    void ShowMoment();
    void ShineForPicture();
    void ShowGlows(eRarity rarity) const;
    void SetLook(const char* kind) const;

    Ref<SceneObject> m_arenaModifier; // the props that belong to the match; null if it has none
    Ref<LegacyAnimation> m_modifierAnim;
    std::string m_modifierIntroAnim; // the clip of the prop's intro
    ShownInSteps<BigScreenState> m_onScreen{[this] { ShowOnScreen(); }};
    std::string m_lateText;
    Color m_lateColor;
    float m_lateSeconds = 0.0f;
    ShownInSteps<Moment> m_moment{[this] { ShowMoment(); }};
    bool m_isMoment = false; // a special darkens the hall
    HallLight m_light;
    HallLight::State m_wantedLight; // the one to which the arena's light fades
    ForPicture m_picture;
    std::array<Connection, 8> m_connections;
};
