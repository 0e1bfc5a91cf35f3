/*
 * Stores only a sprite's name and looks its part up at each request, so no pointer into an atlas
 * is kept here.
 */
#include "engine/ui/widgets/Sprite.h"

#include "engine/ui/drawing/SpriteAtlas.h"

void Sprite::Describe(Fields& f)
{
    PictureWidget::Describe(f);
    f("spriteName", m_spriteName);
}

void Sprite::SetSpriteName(std::string_view name) { Change(m_spriteName, name); }

bool Sprite::IsFound() const { return SpriteAtlas::Find(m_spriteName) != nullptr; }

const PicturePart* Sprite::Part() const
{
    return m_spriteName.empty() ? nullptr : &SpriteAtlas::FindOrBox(m_spriteName);
}
