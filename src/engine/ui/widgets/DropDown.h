// A choice of several texts: shows the chosen one, and a list of all while it is open.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/MethodCall.h"
#include "engine/ui/pointer/PointerTarget.h"

#include <string>
#include <vector>

class Grid;
class Label;
class Widget;

class DropDown : public Component, public PointerTarget
{
public:
    std::vector<std::string> items;
    Ref<Label> label;      // shows the text of the chosen item
    Ref<SceneObject> list; // shown while the drop-down is open, in front of everything around it
    Ref<Widget> window;    // the list's visible part: as high as its rows, or as the room allows; then they scroll
    Ref<Grid> rows;        // contains the list's rows; its first child is copied for every item
    MethodCall change;     // called after a choice, with the new index if the method takes one
    Event<int> changed;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnFrame() override;
    void OnDeactivated() override;
    void OnClick() override;

    /// The index of the chosen text; -1 while nothing is chosen.
    int Index() const { return m_index; }
    std::string Value() const;
    void SetItems(std::vector<std::string> texts, int index = 0);
    void Choose(int index, bool notify = true);

    bool IsOpen() const;
    void Open();
    void Close();

private:
    void OnItem(SceneObject* row);
    void FillRows();
    void PlaceList();

    int m_index = 0;
};
