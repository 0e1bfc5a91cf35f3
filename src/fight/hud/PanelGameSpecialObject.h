// One special as a button: its icon and name, lit when the fighter can pay for it, and a ring that shows the remaining
// time for a reversal. The special panel owns three on each side.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/PointerTarget.h"
#include "fight/kinds/eButton.h"

class Card;
class FightButtonHint;
class Label;
class Sprite;
enum class eRefusal : int;

class PanelGameSpecialObject : public Component, public PointerTarget
{
public:
    // The parts of the button, which the layout sets.
    Ref<SceneObject> objSpecial; // what the button shows while it is lit
    Ref<SceneObject> objScale;
    Ref<Sprite> spriteIcon;
    Ref<SceneObject> objWords; // contains both labels; null on the opponent's side
    Ref<Label> labelTier;      // "Special", "Signature" or "Super"; null on the opponent's side
    Ref<Label> labelName;
    Ref<Sprite> spriteButton;
    Ref<Sprite> spriteGlow;
    Ref<SceneObject> objModifier;
    Ref<SceneObject> objWinWith; // marks the special that must end the match; null on the opponent's side
    Ref<SceneObject> objReversal;
    Ref<Sprite> spriteReversal;
    Ref<Sprite> spriteReversalFill;
    Ref<Sprite> spriteCharge;  // shows how much of the cost the fighter has
    Ref<FightButtonHint> hint; // the sign for the button's key; null on the opponent's side
    // The button's usual colour. It is the same in all matches, since other colours mean that the special is ready, or
    // was taken over from the opponent.
    Color colorButtonDefault;
    Color colorButtonStolen;
    Color colorIconDefault;
    Color colorIconStolen;

    void InitSpecial(int i, eButton map, bool isLeft);
    /// Draws the words and the key's sign in this size, so that they are readable beside a small button.
    void ScaleWords(float scale, float room);
    void EnableSpecial(const Card& card, bool isBlocked);
    void DisableSpecial() { Object().SetActive(false); }
    /// Shows how much of the special's energy the fighter has. `isForbidden`: a lesson forbids the special, so the
    /// button fills but doesn't light up. Without `mayPress` it is grey.
    void UpdateSpecial(float energy, bool isForbidden, bool mayPress);
    /// Shows for this many seconds that the special can reverse the opponent's; 0: it no longer can.
    void ReversalSpecial(float time);
    /// Darkens the button while another special can reverse.
    void Darken();
    /// Shows whether an ability or a lesson forbids the special.
    void SetBlocked(bool isBlocked);
    /// Shows that the button was pressed and the special will follow.
    void ShowAwaited(bool isAwaited);
    /// Shakes the button, since pressing it had no effect, and says why below its name for a moment.
    void Refuse(eRefusal why);

    bool Ready() const { return stateReady && !stateBlocked; }
    float Cost() const { return _cost; }
    eButton Map() const { return _map; }

    /// The name of the sprite that shows the move; for moves without one, the name of the sign for their kind. May be
    /// empty.
    static std::string GetIcon(const Card& card);

    void OnButton_Select();
    /// Reverses the opponent's special at once, since it may be too late when the player lifts the finger.
    void OnPress(bool isPressed) override;
    void OnFrame() override;
    void OnDeactivated() override;
    void Describe(Fields& f) override;

private:
    void ShowFace();
    void ShowTier();
    bool IsLit() const { return stateReady && !stateBlocked && !stateHeldUp && !stateDark; }
    Routine DelayedReversal(float seconds);

    bool stateReversal = false;
    bool stateReady = false;    // the fighter can pay for the special
    bool stateBlocked = false;  // an ability forbids the special
    bool stateHeldUp = false;   // the fighter can't begin the special at the moment
    bool stateDark = false;     // only other specials can reverse the opponent's
    bool m_hasReversed = false; // whether the press that still lasts was for a reversal
    float _cost = 0.0f;
    Color _iconColor; // the colour of the lit icon
    eButton _map = eButton::MAX;
    float _scale = 1.0f;
    bool _player = false;        // whether the button is on the left
    float _shakeSeconds = -1.0f; // seconds since the button began to shake; below 0: not shaking
    float _restX = 0.0f;
    const char* m_tier = "";    // the key of the tier's name
    std::string m_tierText;     // what labelTier shows, unless it tells why a press had no effect
    float m_toldSeconds = 0.0f; // seconds for which it still tells that
};
