// What the cards of wrestlers and of team managers have in common: a framed portrait with a plate that says who it is,
// and the states in which screens show it. Layouts may leave most parts out.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/NamedEnum.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class Label;
class Picture;
class Sprite;

NAMED_ENUM(eSquadState,
           NONE = -1, // hidden
           ALL,
           INFO,     // his rating counts what his team gives him
           INFO_TAG, // and these two what his class makes of the opponent's
           SELECT, DEFENSE, PROGRESS,
           HIDDEN,  // nobody may know yet who it is
           INACTIVE // he can't take part
)

class MenuCard : public Component
{
public:
    Ref<SceneObject> widgetCard; // all of it but what may take its place
    Ref<Sprite> spriteFrame, spriteFrameOverlay;
    Ref<SceneObject> widgetInfo; // the plate, with all that is written on the card
    Ref<Sprite> spriteInfoBkg;
    Ref<Label> labelRating, labelName;
    Ref<Sprite> spriteType;   // the class
    Ref<SceneObject> objHero; // in the place of stars
    Ref<Sprite> spriteHero;
    Ref<SceneObject> widgetHidden;  // covers whom nobody may know
    Ref<Sprite> spriteSelected;     // around the chosen one
    std::function<void()> OnSelect; // a tap on it; without one, a wrestler's card tells who he is

    void Describe(Fields& f) override;
    virtual void OnButton_Select();

    /// Large in lists, plain elsewhere.
    virtual bool SquadLarge() const { return false; }
    /// Shows and hides what belongs to a state. An alternate cover is red.
    void ChangeState(eSquadState state, bool alternate = false);
    void DisableSquad() { ChangeState(eSquadState::NONE); }
    /// Greyed, or as it was.
    virtual void EnableSquadInactive(bool inactive);
    /// Its frame fades in or out.
    void ToggleSelected(bool selected, float seconds = 0.0f);

    eSquadState State() const { return _state; }
    int Rating() const { return _rating; }
    /// Shows the player's own copy, not the one of the table.
    bool Owned() const { return _owned; }
    void SetOwned(bool owned) { _owned = owned; }

    /// In place of his usual one.
    void WriteRating(int rating);

protected:
    virtual Picture& Portrait() const = 0;
    virtual void ShowFrameSelect() = 0;

    void ShowName(const std::string& name);
    /// Portrait, overlay and frame, as the state has them.
    void FadeColors(Color frame);
    /// Ratings below the smallest show nothing. While he is being selected the label keeps what it says.
    void ShowRating(float rating, int smallest);

private:
    void ShowStateParts(eSquadState state, bool isOn);
    void TintCover(bool alternate);

    bool _owned = false;
    int _rating = 0;
    eSquadState _state = eSquadState::NONE;
};
