// The wrestler beside a popup: the one whom the popup is about or its layout names, or else the player's best one.
#pragma once

#include "engine/scene/Component.h"

#include <memory>
#include <string>

class CharacterDetails;
class Texture;

class PopupGuest : public Component
{
public:
    std::string who;       // empty: the player's best wrestler
    std::string spreading; // the wrestlers who stretch their arms too far to stand beside a popup

    void Describe(Fields& f) override;
    void OnActivated() override;
    /// Shows the wrestler whom the popup is about, or nobody if there is no fitting picture.
    void Show(const CharacterDetails& wrestler);

private:
    std::shared_ptr<Texture> FittingFigureOf(const CharacterDetails& wrestler) const;
};
