// What a fight raises or lowers: a node lets the player choose it, or he looks up what counts for a side.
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
    /// What the node offers. It is open until he has fought there.
    void ShowPopup(const std::shared_ptr<EpisodeNode>& node, bool isOpen);
    /// What counts for one side.
    void ShowPopup(const std::vector<EnhancementData>& ofSide);

private:
    void Begin(const char* title, const char* info);
};
