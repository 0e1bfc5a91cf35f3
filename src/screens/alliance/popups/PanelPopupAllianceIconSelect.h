// Lets the leader choose the alliance's crest.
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
    /// Receives the number and the name of the chosen crest, such as 0 and "Alliance_01".
    using IconCallback = std::function<void(int index, const std::string& icon)>;

    Ref<UIGridWrap> gridIcons;

    void Describe(Fields& f) override;
    void ShowPopup(int index, IconCallback callback);
    /// Marks a crest. If it was marked already, chooses it.
    void OnIconSelect(int index);
    void OnButton_Select();

private:
    Routine LoadCrests();

    IconCallback _callback;
    int iconIndex = -1;
    std::vector<std::shared_ptr<Texture>> m_crests;
};
