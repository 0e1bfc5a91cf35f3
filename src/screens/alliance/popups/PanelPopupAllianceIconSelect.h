// The leader of an alliance chooses its crest.
//
//     Popups::Open<PanelPopupAllianceIconSelect>(0, Bind(this, &PanelMenuAllianceCreate::OnIconSelected));
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Texture;
class UIGridWrap;

class PanelPopupAllianceIconSelect : public PopUpBase
{
public:
    /// With its place and its name, "Alliance_01" for the first.
    using IconCallback = std::function<void(int index, const std::string& icon)>;

    Ref<UIGridWrap> gridIcons;

    void Describe(Fields& f) override;
    void ShowPopup(int index, IconCallback callback);
    /// Marks one. Another press takes it.
    void OnIconSelect(int index);
    void OnButton_Select();

private:
    Routine LoadCrests();

    IconCallback _callback;
    int iconIndex = -1;
    std::vector<std::shared_ptr<Texture>> m_crests;
};
