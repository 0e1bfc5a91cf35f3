/*
 * Gives buttons and cards the look of a main or an ordinary choice: golden with dark captions, or
 * blue with white, shadowed ones. It can be applied again to change the look.
 */
#include "ui/framework/MainButton.h"

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Sprite.h"

static void Colour(const SceneObject& face, bool isMain)
{
    constexpr Color onGold{0.227f, 0.141f, 0.02f, 1.0f}, onBlue{1.0f, 1.0f, 1.0f, 1.0f};
    for (Label* caption : face.GetAllInChildren<Label>(true)) {
        caption->SetColor(isMain ? onGold : onBlue);
        caption->SetEffect(isMain ? TextEffect::None : TextEffect::Shadow);
    }
}

void MainButton::Mark(Button& button, bool isMain)
{
    button.isMain = isMain;
    button.normalSprite = isMain ? "ButtonYellow" : "ButtonBlue";
    // Derived from the line above, so "ButtonBlue" gives "ButtonBluePressed".
    button.pressedSprite = button.normalSprite + "Pressed";
    // an inactive main button stays golden, since its caption couldn't be read on a grey plate
    button.disabledSprite = isMain ? "ButtonYellow" : "ButtonDisabled";
    // The names above are only stored in the button; this changes the plate that is visible now.
    button.plate->SetSpriteName(button.normalSprite);
    Colour(*button.body, isMain);
}

void MainButton::Mark(Button& card, Sprite& plate, bool isMain)
{
    // A card keeps its own sprite names, and only the given plate and the captions below it
    // change.
    card.isMain = isMain;
    plate.SetSpriteName(isMain ? "ButtonYellow" : "ButtonBlue");
    Colour(plate.Object(), isMain);
}

void MainButton::ShowReady(const Widget& button, bool isReady)
{
    // Only greys the plate; the button's sprites and isMain stay as Mark set them.
    button.Object().GetInChildren<Button>(true)->plate->SetGrey(!isReady);
}
