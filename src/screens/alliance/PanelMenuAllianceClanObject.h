// An alliance in a list.
#pragma once

#include "engine/scene/Component.h"

#include <memory>

class Label;
class Picture;
class QV_Clan;

class PanelMenuAllianceClanObject : public Component
{
public:
    Ref<Picture> textureIcon, textureCountry;
    Ref<Label> labelName, labelMembers, labelTrophy, labelType;

    void Describe(Fields& f) override;
    void EnableClan(const std::shared_ptr<QV_Clan>& clan);
    void OnButton_Select();

private:
    // Null until EnableClan runs. As a shared owner, the row keeps its clan alive even after the
    // list it came from is gone.
    std::shared_ptr<QV_Clan> _clan;
};
