// Lists the players who want to join this player's match. The lobby keeps it up to date.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

#include <vector>

class Grid;
class ScrollView;
struct LocalJoinRequest;

class PanelPopupJoinRequests : public PopUpBase
{
public:
    Ref<ScrollView> scrollDevices;
    Ref<Grid> gridDevices;

    void Describe(Fields& f) override;
    void ShowPopup(std::function<void(const std::string& requestId)> accept);
    void SetRequests(const std::vector<LocalJoinRequest>& requests);

private:
    std::function<void(const std::string& requestId)> m_accept;
    size_t m_listedCount = 0;
};
