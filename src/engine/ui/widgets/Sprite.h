// A picture from an atlas, found by name in all loaded ones. A missing name shows as a plain box.
#pragma once

#include "engine/ui/widgets/PictureWidget.h"

#include <string>

class Sprite : public PictureWidget
{
public:
    void Describe(Fields& f) override;

    const std::string& SpriteName() const { return m_spriteName; }
    /// Chooses the sprite by its name. An empty name shows nothing.
    void SetSpriteName(std::string_view name);
    /// Whether an atlas has a sprite with the name SpriteName().
    bool IsFound() const;

protected:
    const PicturePart* Part() const override;

private:
    std::string m_spriteName;
};
