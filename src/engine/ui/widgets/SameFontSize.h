// Prints all labels of its name below it as small as the smallest had to become: a row of buttons looks calm in every
// language.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;

class SameFontSize : public Component
{
public:
    std::string label = "caption"; // what buttons call theirs

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnLateFrame() override;

private:
    /// Of all that decides how large they are.
    size_t Fingerprint() const;

    std::vector<Ref<Label>> m_labels;
    size_t m_known = 0;
};
