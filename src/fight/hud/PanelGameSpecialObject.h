// One special as a button: its sign and name, lit as soon as the fighter can pay for it, and a ring that runs out while
// it can turn the opponent's special round. The special panel owns three on each side.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"
#include "fight/kinds/eButton.h"

class Card;
class FightButtonHint;
class Label;
class Sprite;
enum class eCardIcon : int;

class PanelGameSpecialObject : public Component
{
public:
    // Set by the layout.
    Ref<SceneObject> objSpecial; // the lit face
    Ref<SceneObject> objScale;
    Ref<Sprite> spriteIcon;
    Ref<Label> labelTier; // "Special", "Signature" or "Super"; null on the opponent's
    Ref<Label> labelName;
    Ref<Sprite> spriteButton;
    Ref<Sprite> spriteGlow;
    Ref<SceneObject> objModifier;
    Ref<SceneObject> objWinWith; // the match must end with it; null on the opponent's
    Ref<SceneObject> objReversal;
    Ref<Sprite> spriteReversal;
    Ref<Sprite> spriteReversalFill;
    Ref<Sprite> spriteCharge;  // how much of its price the fighter has
    Ref<FightButtonHint> hint; // null on the opponent's
    Color colorButtonDefault;  // in all kinds of matches: colours tell what is ready, and what was stolen
    Color colorButtonStolen;
    Color colorIconDefault;
    Color colorIconStolen;

    void InitSpecial(int i, eButton map, bool isLeft);
    void EnableSpecial(const Card& card, bool isBlocked);
    void DisableSpecial() { Object().SetActive(false); }
    /// A lesson may forbid it: then it fills, but never lights up. It is grey while nothing would come of a press.
    void UpdateSpecial(float energy, bool isForbidden, bool mayPress);
    /// For so many seconds it reverses; 0: no more.
    void ReversalSpecial(float time);
    /// While another one can reverse.
    void Darken() { objSpecial->SetActive(false); }
    /// An ability forbids it, or a lesson.
    void SetBlocked(bool isBlocked);
    /// It was pressed, and the special is on its way.
    void ShowAwaited(bool isAwaited);
    /// The button was pressed for nothing.
    void Shake();

    bool Ready() const { return stateReady && !stateBlocked; }
    float Cost() const { return _cost; }
    eButton Map() const { return _map; }

    /// The name of its sprite; empty for a card without a sign.
    static std::string GetIcon(eCardIcon icon);

    void OnButton_Select();
    void OnFrame() override;
    void OnDeactivated() override;
    void Describe(Fields& f) override;

private:
    void ShowFace();
    bool IsLit() const { return stateReady && !stateBlocked && !stateHeldUp; }
    Routine DelayedReversal(float seconds);

    bool stateReversal = false;
    bool stateReady = false;   // its fighter can pay for it
    bool stateBlocked = false; // by an ability
    bool stateHeldUp = false;  // its fighter can't begin it just now
    float _cost = 0.0f;
    Color _iconColor; // while it is lit
    eButton _map = eButton::MAX;
    float _scale = 1.0f;
    bool _player = false;        // on the left
    float _shakeSeconds = -1.0f; // since it began to; less than 0: it stands still
    float _restX = 0.0f;
};
