// For administrators of the servers: `build/kravix --scene Catalogue --server URL` shows how many of the items that
// members of an alliance may ask each other for are unknown to the server, and creates them.
#include "backend/async/QV_ServerLayer.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXInventory.h"
#include "engine/base/Connections.h"
#include "engine/data/Text.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "player/Donations.h"

#include <algorithm>
#include <deque>

using Vantorix::Events::Inventory;

namespace {

// Waits for the server's list, finds what it lacks, and on a press of the button requests the
// missing items one after the other.
class Catalogue : public Component
{
public:
    void OnCreated() override
    {
        SceneObject& screen = UiRoot::Get().Object();
        m_state = screen.FindDeep("labelState")->Get<Label>();
        m_listening.Add(screen.FindDeep("buttonMake")->Get<Button>()->clicked, this, &Catalogue::MakeNext);
        // All handlers are connected before Refresh is called below, so that no answer can arrive
        // unheard.
        m_listening.Add(Inventory::OnGlobalInventoryRetrieved, this,
                        [this](const VXInventory& known, auto&&...) { Compare(known.items); });
        // Both outcomes lead to MakeNext, so one press works through the whole queue, and an item
        // that fails is counted but doesn't stop the rest.
        m_listening.Add(Inventory::OnGlobalItemMade, this, [this](const std::string&) {
            ++m_made;
            MakeNext();
        });
        m_listening.Add(Inventory::OnGlobalItemMakingFailed, this, [this](const VXException&, const std::string&) {
            ++m_failed;
            MakeNext();
        });
        for (auto* failed : {&Inventory::OnGlobalInventoryListFailed, &Vantorix::Events::VXManager::OnServerError})
            m_listening.Add(*failed, this,
                            [this](const VXException& problem, auto&&) { PrintState(problem.ToString()); });
        QV_ServerLayer::Init();
        QV_ServerLayer::InitInventory(nullptr);
        if (QV_ServerLayer::IsEnabled()) QV_ServerLayer::VXGlobalInventory->Refresh({});
    }

private:
    using Item = std::pair<std::string, std::string>; // the item's name at the server, and its description

    // If the server knows A and B, and members can ask for B and C, then C is missing, and the
    // state reads "2 are known, 1 are missing". Clearing the queue first keeps a repeated answer
    // from listing items twice.
    void Compare(const std::vector<VXInventoryItem>& known)
    {
        m_missing.clear();
        for (Item& item : Donations::Load().KnownToServers())
            if (std::ranges::count(known, item.first, &VXInventoryItem::name) == 0)
                m_missing.push_back(std::move(item));
        PrintState(Text::Format("{0} are known, {1} are missing", known.size(), m_missing.size()));
    }

    void MakeNext()
    {
        // The chain ends here. The counts cover all presses of the button since the scene began.
        if (m_missing.empty()) return PrintState(Text::Format("{0} were made, {1} weren't", m_made, m_failed));
        // The strings are moved into a local pair, because pop_front destroys the element while
        // the name is still needed below.
        const auto [name, description] = std::move(m_missing.front());
        m_missing.pop_front();
        PrintState(Text::Format("{0} ...", name));
        VXInventory::MakeItem(name, description, name);
    }

    void PrintState(const std::string& state)
    {
        m_state->SetText(state);
        std::puts(state.c_str());
    }

    Ref<Label> m_state;
    std::deque<Item> m_missing;
    int m_made = 0, m_failed = 0;
    Connections m_listening;
};

Routine Build(Scene&)
{
    UiRoot::Get().GetCamera().clearsColor = true;
    // The layout has to exist before the component, whose OnCreated looks up labelState and
    // buttonMake in it.
    Templates::Make("Gallery/Catalogue", UiRoot::Get().Object());
    SceneObject::Create("Catalogue").Add<Catalogue>();
    co_return;
}

}

void RegisterCatalogueGallery() { Scenes::Register("Catalogue", Build); }
