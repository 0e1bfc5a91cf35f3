// What testers do to a game: buttons that hand out things, go back to the beginning or wait a day. It is a page of the
// settings in development builds.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Grid;
class Label;

/// One of them. What it says may change with what it does.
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
