/*
 * Chooses the texture to draw and converts its visible fractions into the pixel rectangle that the
 * base class paints through Part.
 */
#include "engine/ui/widgets/Picture.h"

#include "engine/render/models/Material.h"

void Picture::Describe(Fields& f)
{
    PictureWidget::Describe(f);
    f("texture", m_texture);
    f("textureRect", m_textureRect);
    SKIPPED(f, m_part);
}

void Picture::SetTexture(std::shared_ptr<Texture> texture) { Change(m_texture, std::move(texture)); }
void Picture::SetTextureRect(Vec4 rect) { Change(m_textureRect, rect); }

void Picture::MarkChanged()
{
    PictureWidget::MarkChanged();
    m_part.texture = m_texture || !GetMaterial() ? m_texture : GetMaterial()->texture;
    // Part returns null without a texture, so the old rectangle is never used.
    if (!m_part.texture) return;
    // For a texture of 200 by 100, the upper half (0, 0.5, 1, 1) becomes (0, 50, 200, 0).
    Vec2 size(m_part.texture->Width(), m_part.texture->Height());
    // Texture rows count from the top, but m_textureRect from the bottom.
    m_part.rect = {m_textureRect.x * size.x, (1.0f - m_textureRect.y) * size.y, m_textureRect.z * size.x,
                   (1.0f - m_textureRect.w) * size.y};
}
