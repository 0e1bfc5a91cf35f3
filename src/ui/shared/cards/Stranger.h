// The dark figure of an opponent whom the player doesn't know yet, with a question mark. Its layout is
// "Component/Stranger".
#pragma once

#include "engine/scene/SceneObject.h"

class CharacterDetails;

class Stranger : public Component
{
public:
    void Describe(Fields& f) override;
    /// Stands in front of this wrestler: of the same gender, but never the same one.
    void SetOpponentOf(const CharacterDetails& wrestler);

private:
    const CharacterDetails* m_who = nullptr;
};
