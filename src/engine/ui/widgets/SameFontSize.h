// Prints all labels of a given name below it in the font size of the smallest, so that a row of buttons looks even in
// every language.
#pragma once

#include "engine/scene/SceneObject.h"

class Label;

class SameFontSize : public Component
{
public:
    std::string label = "caption"; // name of the label in each button

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnLateFrame() override;

private:
    /// A hash of everything that affects the labels' font sizes.
    size_t Fingerprint() const;

    std::vector<Ref<Label>> m_labels;
    size_t m_known = 0;
};
