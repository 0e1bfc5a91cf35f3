// What the cards of wrestlers and managers have in common: a portrait in a frame, a plate with the name, and the states
// in which screens show them. Layouts can leave out most parts.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/NamedEnum.h"
#include "engine/scene/SceneObject.h"

#include <functional>

class Label;
class Picture;
class Sprite;

NAMED_ENUM(eSquadState,
           NONE = -1, // the card isn't shown
           ALL,
           INFO,     // the usual card; its rating includes the team's bonuses
           INFO_TAG, // for a match: the rating also includes the advantage over the opponent's class
           SELECT, DEFENSE, PROGRESS,
           HIDDEN,  // a cover hides whose card it is
           INACTIVE // the wrestler or manager can't take part
)

class MenuCard : public Component
{
public:
    Ref<SceneObject> widgetCard; // everything on the card except the covers, which are shown in place of it
    Ref<Sprite> spriteFrame, spriteFrameOverlay;
    Ref<SceneObject> widgetInfo; // the plate with all texts of the card
    Ref<Sprite> spriteInfoBkg;
    Ref<Label> labelRating, labelName;
    Ref<Sprite> spriteType;   // the sign of the class
    Ref<SceneObject> objHero; // an emblem in place of the stars, for wrestlers who have none
    Ref<Sprite> spriteHero;
    Ref<SceneObject> widgetHidden; // covers the card of a wrestler or manager who is still secret
    Ref<Sprite> spriteSelected;    // a frame that is only visible if the card is chosen
    // called by a tap; if empty, a tap on a wrestler's card tells more about the wrestler
    std::function<void()> OnSelect;

    void Describe(Fields& f) override;
    virtual void OnButton_Select();

    /// Whether the card is large, as in lists, or small, as everywhere else.
    virtual bool SquadLarge() const { return false; }
    /// Shows the parts of the card that belong to a state. `alternate`: the cover is red.
    void ChangeState(eSquadState state, bool alternate = false);
    void DisableSquad() { ChangeState(eSquadState::NONE); }
    /// Makes the card grey, or gives it its colours back.
    virtual void EnableSquadInactive(bool inactive);
    /// Fades in the frame that marks the card as chosen, or fades it out.
    void ToggleSelected(bool selected, float seconds = 0.0f);

    eSquadState State() const { return _state; }
    int Rating() const { return _rating; }
    /// Whether the card shows the wrestler or manager as the player has them, rather than as the game's table describes
    /// them.
    bool Owned() const { return _owned; }
    void SetOwned(bool owned) { _owned = owned; }

    /// Shows this rating in place of the usual one.
    void WriteRating(int rating);

protected:
    virtual Picture& Portrait() const = 0;
    virtual void ShowFrameSelect() = 0;

    void ShowName(const std::string& name);
    /// Gives the portrait, the overlay and the frame the colours of the present state.
    void FadeColors(Color frame);
    /// Ratings below `smallest` aren't shown. In the state SELECT, the text stays as it is.
    void ShowRating(float rating, int smallest);

private:
    void ShowStateParts(eSquadState state, bool isOn);
    void TintCover(bool alternate);

    bool _owned = false;
    int _rating = 0;
    eSquadState _state = eSquadState::NONE;
};
