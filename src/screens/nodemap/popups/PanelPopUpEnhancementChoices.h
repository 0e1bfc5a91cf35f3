// Lists a fight's enhancements: those from which the player can choose at a node, or those that apply to one side.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <memory>
#include <vector>

class EpisodeNode;
class Grid;
class Label;
struct EnhancementData;

class PanelPopUpEnhancementChoices : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelInfo;
    Ref<Grid> gridActive;

    void Describe(Fields& f) override;
    /// Shows the enhancements that the node offers. `isOpen`: the player may still choose, since they haven't fought
    /// there yet.
    void ShowPopup(const std::shared_ptr<EpisodeNode>& node, bool isOpen);
    /// Shows the enhancements that apply to one side.
    void ShowPopup(const std::vector<EnhancementData>& ofSide);

private:
    void Begin(const char* title, const char* info);
};
