// The large screen above the stage. It shows the picture of the match, or temporarily a text.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/presentation/BrokenGlass.h"

#include <array>
#include <initializer_list>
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

    /// Shows large letters. Words are for the time before and after a fight: while the fighters move, the camera moves
    /// with them, and ropes and bodies would cross the letters out.
    void Show(const std::string& text, Color color, Color background = {0.03f, 0.03f, 0.06f, 1.0f});
    /// Shows a picture, with a fighter's face in front of it if there is one.
    void ShowPicture(std::shared_ptr<Texture> picture, std::shared_ptr<Texture> face = nullptr);
    /// Introduces a fighter: the name beside the face.
    void ShowFighter(const std::string& name, std::shared_ptr<Texture> face, std::shared_ptr<Texture> backdrop);
    /// Celebrates a winner: large words with the name above them, beside the face.
    void ShowWinner(const std::string& name, const std::string& words, Color color, std::shared_ptr<Texture> face,
                    std::shared_ptr<Texture> backdrop);
    /// Removes all this after this many seconds, so that the picture of the match is seen again.
    void Clear(float seconds = 0.0f);
    /// Replaces the arena's sign by a picture.
    void SetPicture(std::shared_ptr<Texture> picture);
    bool ShowsWords() const;
    /// Breaks the screen, which then shows its picture in pieces. False if it is broken already.
    bool Shatter();

    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void ShowOnly(std::initializer_list<const Widget*> parts);
    void SpringUp();
    /// Sets the places of the face and the words on the screen, from -1 to 1, and the parts of its width and height
    /// that the words may take.
    void Place(float face, Vec2 words, Vec2 wordsSize);
    void Arrange();
    void ShowIf(Widget& part, bool isInSight);
    bool IsFighterRight() const;
    Vec2 FreePart() const;
    Vec2 HeightInSight() const;
    void DrawAgain();

    Ref<WidgetScreen> m_screen; // in front of the arena's sign
    Ref<Label> m_words;
    Ref<Label> m_name;      // of the winner, above the words
    Ref<Picture> m_picture; // the match's own
    Ref<Picture> m_backdrop;
    Ref<Picture> m_face;
    // seconds until the match's picture returns; below 0: the present content stays until it is cleared
    float m_secondsLeft = -1.0f;
    float m_secondsNew = 0.0f;                   // seconds for which new face and words may still move
    bool m_hasRoom = true;                       // whether the words can be read
    std::array<float, 5> m_places{};             // the last arguments of Place
    std::array<BrokenGlass::Pieces, 2> m_pieces; // pieces of the broken screen: first for pictures, then for words
};
