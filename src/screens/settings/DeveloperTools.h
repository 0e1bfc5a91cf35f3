// Tools for testers, on a page of the settings in development builds: buttons that give items, reset the progress or
// skip a day. There is none for trying out loot cases, since PanelPopupItemGachaInfo lists what they may contain, with
// probabilities.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Grid;
class Label;

/// A tool's button. Its text may change when it is used.
class DeveloperToolObject : public Component
{
public:
    using Caption = std::function<std::string()>;

    Ref<Label> labelTool;

    void Describe(Fields& f) override;
    void Show(Caption caption, std::function<void()> use);
    void OnButton_Use();

private:
    Caption m_caption;
    std::function<void()> m_use;
};

class DeveloperTools : public Component
{
public:
    Ref<Grid> gridTools;

    void Describe(Fields& f) override;
    void OnStarted() override;
};
