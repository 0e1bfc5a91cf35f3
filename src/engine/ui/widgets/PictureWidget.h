// How sprites and pictures are drawn: stretched, with kept corners, tiled, or filled up to an amount.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/ui/widgets/Widget.h"

class Material;
struct PicturePart;

NAMED_ENUM(PictureType, Simple,
           Sliced, // the border keeps its size
           Tiled,  // repeated, from the bottom left on
           Filled  // visible up to the fill amount
)

NAMED_ENUM(FillDirection,
           Horizontal, // fills from the left
           Vertical,   // fills from below
           Radial90,   // around the bottom left corner; all radial ones turn clockwise
           Radial180,  // around the middle of the lower side, from the left
           Radial360   // fills around the centre, beginning at the top
)

NAMED_ENUM(Flip, None, Horizontally, Vertically, Both)

class PictureWidget : public Widget
{
public:
    void Describe(Fields& f) override;

    PictureType Type() const { return m_type; }
    void SetType(PictureType type);
    /// The filled part, from 0 to 1.
    float FillAmount() const { return m_fillAmount; }
    void SetFillAmount(float amount);
    FillDirection GetFillDirection() const { return m_fillDirection; } // At rest: nothing calls this yet
    void SetFillDirection(FillDirection direction);
    /// Whether the picture fills from the other end, or turns the other way.
    bool IsFillInverted() const { return m_isFillInverted; } // At rest: nothing calls this yet
    void SetFillInverted(bool isInverted);                   // At rest: nothing calls this yet; layouts set the value
    Flip GetFlip() const { return m_flip; }
    void SetFlip(Flip flip);
    /// Whether the picture is drawn without colours.
    bool IsGrey() const { return m_isGrey; } // At rest: nothing calls this yet
    void SetGrey(bool isGrey);
    /// The material's colour tints the picture, "greyness" above 0 takes its colours away, "sheen" moves a light across
    /// it, and its texture shows if the widget has none. Materials are shared, so change a copy, and call MarkChanged
    /// afterwards.
    const std::shared_ptr<Material>& GetMaterial() const { return m_material; }
    void SetMaterial(std::shared_ptr<Material> material);
    /// The part of the widget into which the picture is drawn, as fractions: left, bottom, right, top.
    Vec4 DrawRegion() const { return m_drawRegion; } // At rest: nothing calls this yet
    void SetDrawRegion(Vec4 region);

    /// The picture's own size in units; 0 while there is no picture.
    Vec2 NaturalSize() const;
    /// Sets the widget to the picture's own size, if there is a picture.
    void MakeNaturalSize();

    void Fill(WidgetQuads& quads) override;

protected:
    /// The picture to draw; null: none.
    virtual const PicturePart* Part() const = 0;

private:
    Vec4 DrawnBounds() const;
    CanvasEffect Effect() const;

    PictureType m_type = PictureType::Simple;
    float m_fillAmount = 1.0f;
    FillDirection m_fillDirection = FillDirection::Horizontal;
    bool m_isFillInverted = false;
    Flip m_flip = Flip::None;
    bool m_isGrey = false;
    bool m_isAdditive = false; // adds its light to what lies behind it: for glows and rays
    Vec4 m_drawRegion{0.0f, 0.0f, 1.0f, 1.0f};
    std::shared_ptr<Material> m_material;
};
