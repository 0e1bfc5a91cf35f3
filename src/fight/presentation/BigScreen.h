// The large screen above the stage. It shows the picture of the match, or temporarily a text.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/presentation/BrokenGlass.h"

#include <algorithm>
#include <array>
#include <string>

class Label;
class MeshRenderer;
class Picture;
class Rope;
class Texture;
class Widget;
class WidgetScreen;

class BigScreen : public Component
{
public:
    Vec2 size{12.0f, 5.0f}; // the screen's width and height in metres
    // the arena's own sign, seen while the screen shows nothing else; it is the upper half of its texture
    Ref<MeshRenderer> sign;
    Ref<Rope> ropeInFront; // the ring's upper rope; words aren't placed behind it

    /// Shows large letters on a background of that colour. All words move to where the fighters don't hide them.
    void Show(const std::string& text, Color color, Color background);
    /// Shows the count of a pin.
    void ShowPinCount(int count, Color color, Color background);
    /// Shows the fighter's name, with the face beside it if there is one.
    void ShowFighter(const std::string& name, std::shared_ptr<Texture> face, Color background);
    /// Hides the fighter's name for this many seconds, since damage is shown in front of it. The face stays.
    void HideName(float seconds) { m_secondsNameless = std::max(m_secondsNameless, seconds); }
    /// Celebrates a winner: large words with the name above them, and the face behind both.
    void ShowWinner(const std::string& name, const std::string& words, Color color, std::shared_ptr<Texture> face,
                    Color background);
    /// Removes the text after this many seconds, so that the picture of the match is seen again.
    void Clear(float seconds = 0.0f);
    /// Replaces the arena's sign by a picture.
    void SetPicture(std::shared_ptr<Texture> picture);
    bool ShowsWords() const;
    /// Whether the camera sees the place where the screen shows numbers.
    bool IsInSight() const;
    /// Breaks the screen, which then shows its picture in pieces. False if it is broken already.
    bool Shatter();

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    /// Sets the places of the face and the words on the screen, from -1 to 1, and the parts of its width and height
    /// that the words may take.
    void Place(float face, Vec2 words, Vec2 wordsSize);
    void KeepWordsInSight();
    void ShowIf(Widget& part, bool isInSight);
    Vec2 FreePart() const;
    Vec2 HeightInSight() const;
    void DrawAgain();

    Ref<WidgetScreen> m_screen; // in front of the arena's sign
    Ref<Label> m_words;
    Ref<Label> m_name; // of the winner, above the words
    Ref<Picture> m_picture;
    Ref<Picture> m_face;
    float m_secondsLeft = -1.0f;    // seconds until the text disappears; below 0: it stays until it is cleared
    bool m_showsName = false;       // whether the words are a fighter's name
    float m_secondsNameless = 0.0f; // seconds for which such a name is still hidden
    bool m_isNameNew = false;       // whether such a name may still move, since it or the camera's view is new
    Vec2 m_wordsMiddle{0.0f};       // place of the words' middle on the screen, from -1 to 1
    float m_wordsWidth = 1.0f;      // the part of the screen's width that the words have now
    float m_widestWords = 1.0f;     // the part of the screen's width that the words take if the fighters leave it free
    std::array<BrokenGlass::Pieces, 2> m_pieces; // pieces of the broken screen: first for pictures, then for words
};
