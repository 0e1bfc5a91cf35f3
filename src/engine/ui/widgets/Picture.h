// A whole texture on the screen: portraits, banners, downloaded images, what a camera drew.
#pragma once

#include "engine/ui/drawing/PicturePart.h"
#include "engine/ui/widgets/PictureWidget.h"

class Picture : public PictureWidget
{
public:
    void Describe(Fields& f) override;
    void MarkChanged() override;

    const std::shared_ptr<Texture>& GetTexture() const { return m_texture; }
    /// Sets the texture to be shown; null: that of the picture's material, or nothing if it has none.
    void SetTexture(std::shared_ptr<Texture> texture);
    /// The visible part, as fractions of the texture: left, bottom, right, top.
    Vec4 TextureRect() const { return m_textureRect; } // At rest: a picture that moves its visible part
    void SetTextureRect(Vec4 rect);

protected:
    const PicturePart* Part() const override { return m_part.texture ? &m_part : nullptr; }

private:
    std::shared_ptr<Texture> m_texture;
    Vec4 m_textureRect{0.0f, 0.0f, 1.0f, 1.0f};
    PicturePart m_part; // the visible part of the texture, as it is drawn
};
