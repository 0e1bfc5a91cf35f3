// What other players have given him lies in his inventory at the servers. The game takes it out there, one thing after
// the other, and puts it into his inbox.
#pragma once

#include "backend/QV_Item.h"
#include "engine/base/Connections.h"
#include "engine/scene/Component.h"

#include <optional>

class QV_UserInventory;

class AsyncUserInventory : public Component
{
public:
    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    void ConsumeInventoryItems(const QV_UserInventory& inventory);
    bool IsAbout(const std::string& tag) const;

    std::optional<QV_Item> m_asked; // that the servers are to take out
    bool m_isUnclear = false;       // no answer came: it may be gone there nevertheless
    Connections m_listening;
};
