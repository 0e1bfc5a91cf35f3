// Scenes that show what the services return, and how long the game waits for it: `play --scene Services`, where they
// start as in the game, and `play --scene Backend --server URL` for the servers that store accounts. The same lines are
// written to the standard output, in case there is no window.
#include "backend/QV_Player.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/base/Bind.h"
#include "engine/base/Random.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "services/liveops/ReedemRewardAPI.h"
#include "services/logging/GameLog.h"
#include "services/logging/Logger.h"
#include "services/platform/Device.h"
#include "services/pricing/PricingItem.h"
#include "services/pricing/PricingPlugin.h"
#include "services/remotedata/QVCountryUtil.h"
#include "services/remotedata/QVCurrencyUtil.h"
#include "services/remotedata/QVPluginsManager.h"

#include <chrono>
#include <cstdio>

namespace {

// Two components ask services or servers for data and give each request a Line, which measures the
// wait and shows the answer. ServiceList can have several requests open at once, so each callback
// holds its own Line through a shared pointer. BackendChain takes one step at a time: its event
// handlers write to the shared m_line, and a step that succeeds begins the line of the next one.
// Build prepares the screen for either component, and both add their rows to the grid called
// gridServices.
constexpr const char* variable = "QV_COUNTRY_SERVER_REFRESH_DAYS";
constexpr const char* table = "qv_internet_check_config.json";
constexpr const char* item = "com.quovanegames.kravix.char_rankup_material.tier_2.brawler";

/// A line of the scene. It shows what a service has returned, and how long the game has waited for it since the line
/// was created.
class Line
{
public:
    // The name is kept as a pointer, so it must outlive the line; the callers pass literals or the
    // constants above.
    Line(const char* name, SceneObject& grid) : m_name(name), m_row(Templates::Make("Gallery/ServicesRow", grid))
    {
        Write("labelName", m_name);
        Write("labelValue", "...");
    }
    // May be called again for the same line: the new value replaces the old one, and the time
    // still counts from the line's creation. An empty value stands for "no answer" and becomes
    // "unknown", so callers can pass "" on failure. A wait of a quarter of a second is written as
    // "0.250 s".
    void Show(std::string value)
    {
        if (value.empty()) value = "unknown";
        std::string seconds =
            Text::Format("{0:0.000} s", std::chrono::duration<double>(Clock::now() - m_begun).count());
        Write("labelValue", value);
        Write("labelSeconds", seconds);
        std::puts((std::string(m_name) + ": " + value + " (" + seconds + ")").c_str());
        // Without the flush, output that goes to a file or pipe could stay in the buffer while the
        // scene runs on.
        std::fflush(stdout);
    }

private:
    // The real time, since the game's clock doesn't follow it if the program was told to draw a certain number of
    // frames.
    using Clock = std::chrono::steady_clock;
    // The row's template must contain labelName, labelValue and labelSeconds, each with a Label,
    // since the result of the search isn't checked.
    void Write(const char* label, std::string_view text) { m_row->FindDeep(label)->Get<Label>()->SetText(text); }

    const char* m_name;
    Ref<SceneObject> m_row;
    // Declared after m_row, so the clock starts once the row has been made and the cost of making
    // it isn't counted.
    Clock::time_point m_begun = Clock::now();
};

class ServiceList : public Component
{
public:
    void OnCreated() override
    {
        m_grid = UiRoot::Get().Object().FindDeep("gridServices")->Get<Grid>();
        GameLog::Info("The services are looked at");
        Logger::LogEssential("The services are looked at"); // the log server receives this line if the remote log works
        // This line begins before the calls below, so its time also includes whatever they do
        // before they return.
        StartRoutine(ShowFirstFrame(Begin("First frame")));
        Begin("Device, as logs name it")->Show(Device::IdForLogs());
        QVPluginsManager::Initialize();
        // Begin runs while the lambda is being made, before the request is sent, so the whole wait
        // is measured. The lambda then keeps the line alive until the answer comes. The requests
        // below do the same.
        QVCountryUtil::GetCountryCode_Callback(
            [line = Begin("Country")](const std::string& code) { line->Show(code); });
        QVCurrencyUtil::Initialize([line = Begin("10 EUR in US dollars")] {
            double price = QVCurrencyUtil::GetPriceInUSD(10.0, "EUR");
            // A price of zero or less counts as no answer and is shown as "unknown"; 10.8 would be
            // shown as "10.80".
            line->Show(price > 0.0 ? Text::Format("{0:0.00}", price) : "");
        });
        ReedemRewardAPI::Reedem("WELCOME", [line = Begin("What the code WELCOME is worth")](const auto& reward) {
            line->Show(reward.IsError() ? reward.errorDesc : reward.developerData);
        });
        ShowRemoteData();
    }

private:
    using LinePtr = std::shared_ptr<Line>;
    // The list keeps no pointer to the line. Whoever gets it must hold it until the answer has
    // been shown.
    LinePtr Begin(const char* name)
    {
        auto line = std::make_shared<Line>(name, m_grid->Object());
        m_grid->Reposition();
        return line;
    }

    // The pointer is taken by value because the coroutine outlives the call: its own copy keeps
    // the line alive across the wait.
    static Routine ShowFirstFrame(LinePtr line)
    {
        co_await EndOfFrame();
        line->Show("drawn");
    }

    void ShowRemoteData()
    {
        LinePtr variableLine = Begin(variable), tableLine = Begin(table);
        // Connected before Initialize, so that a download that ends early isn't missed. The event
        // also tells of other files, hence the check of the name. The table's line can be shown
        // here and once more by the callback below.
        m_fileCame = GameBalancingPlugin::OnFileDownloadComplete.Connect([tableLine](const std::string& name) {
            if (name == table) ShowTable(*tableLine);
        });
        auto show = Bind(this, [this, variableLine, tableLine] {
            variableLine->Show(PluginsManager::GetVariableValue(variable));
            ShowTable(*tableLine);
            // The price is asked for only now, so its line appears later than the others and its
            // time leaves out the wait for the remote data.
            ShowPrice();
        });
        GameBalancingPlugin::Initialize("English", false, show, false);
    }

    /// Shows the first row of the data table, which changes when the server has sent a newer table.
    static void ShowTable(Line& line)
    {
        Result<Json> rows = Json::Parse(PluginsManager::GetFileData(table));
        // Text that can't be parsed and a table without rows both end as "unknown". The check must
        // come first, since front() needs at least one member. For {"a":1,"b":2} the line shows "a
        // = 1".
        if (!rows || rows->AllMembers().empty()) return line.Show("");
        const auto& [name, value] = rows->AllMembers().front();
        line.Show(name + " = " + value.Write());
    }

    void ShowPrice()
    {
        // GetItem is called only after the refresh has reported back. An item that isn't found
        // gives a null pointer, which is shown as "unknown".
        auto show = [line = Begin("Brawler's material")] {
            std::shared_ptr<PricingItem> found = PricingPlugin::GetItem(item);
            line->Show(found ? Text::Format("{0} gold", found->GetPrice("Gold")) : "");
        };
        PricingPlugin::RefreshPricingItems(show, 20);
    }

    Ref<Grid> m_grid;
    Connection m_fileCame;
};

/// The requests that each start of the game makes to its servers. If this device has no account yet, a guest account is
/// created.
class BackendChain : public Component
{
public:
    using Backend = QV_AsyncMultiplayer;

    void OnCreated() override
    {
        m_grid = UiRoot::Get().Object().FindDeep("gridServices")->Get<Grid>();
        // The handlers are connected before Init, so that no answer can come before somebody
        // listens.
        ListenToSteps();
        // Any of these failures puts its message on the current line and begins no new one, so the
        // chain stops there. The events are gathered by address in one list, which requires them
        // to have the same type.
        for (auto* failure : {&Backend::OnAsyncFailedEvent, &Backend::OnNetworkFailureEvent,
                              &Backend::OnServerErrorEvent, &Backend::OnCreateLoginFailureEvent,
                              &Backend::OnGlobalInventroyFailureEvent, &Backend::OnUserInventroyFailureEvent})
            m_listening.Add(*failure, this,
                            [this](int, const std::string& message, const std::string&) { m_line->Show(message); });
        // Must come before Init: the handlers use m_line without a check, and it is null until the
        // first Begin.
        Begin("The server's time");
        Backend::Init();
    }

private:
    void ListenToSteps()
    {
        // The server sends Unix seconds: 86400 would be the start of 2 January 1970 in UTC. Its
        // answer is what sets off the login.
        m_listening.Add(Backend::OnAsyncSuccessEvent, this, [this](int64_t seconds, const std::string&) {
            m_line->Show(DateTime::FromUnixSeconds(static_cast<double>(seconds)).ToText());
            LogIn();
        });
        // No request is sent from here. The handler only starts timing the login, and the chain
        // goes on when OnLoginSuccessEvent arrives. The handler below waits for the saved data in
        // the same way.
        m_listening.Add(Backend::OnCreateLoginSuccessEvent, this, [this](const Backend::Player& player, auto&&...) {
            m_line->Show(player->userName);
            Begin("Login");
        });
        m_listening.Add(Backend::OnLoginSuccessEvent, this, [this](const Backend::Player& player, auto&&...) {
            m_line->Show(player->userName);
            Begin("Save");
        });
        m_listening.Add(Backend::OnLoginFailureEvent, this,
                        [this](int, const std::string& message, auto&&...) { m_line->Show(message); });
        m_listening.Add(Backend::OnGetUserSavedDataSuccessEvent, this,
                        [this](const Backend::User&, const Backend::TextMap& fields, auto&&...) {
                            // Only the values are counted, not the keys: fields with the values
                            // "12345" and "678" give "8 bytes".
                            size_t bytes = 0;
                            for (const auto& [key, value] : fields) bytes += value.size();
                            EndSave(Text::Format("{0} bytes", bytes));
                        });
        // Unlike the other failures, this one doesn't stop the chain: EndSave shows the message
        // and goes on to the inventory.
        m_listening.Add(Backend::OnGetUserSavedDataFailureEvent, this,
                        [this](int, const std::string& message, const std::string&) { EndSave(message); });
        m_listening.Add(Backend::OnUserInventoryUpdated, this,
                        [this](const QV_UserInventory& inventory, const std::string&) {
                            m_line->Show(Text::Format("{0} items", inventory.items.size()));
                        });
    }

    // With an account, the chain goes straight to Login; without one, it passes through the
    // Account line first and reaches Login from OnCreateLoginSuccessEvent.
    void LogIn()
    {
        Begin(Backend::IsLoginCreated() ? "Login" : "Account");
        if (Backend::IsLoginCreated()) return Backend::Instance()->Login({}, QV_Login_Type::None, {});
        Backend::Instance()->CreateLogin(
            {.userName = Text::Format("Guest{0}", Random::Range(0, 1'000'000'000)), .uType = QV_Username_Type::Guest},
            {});
    }

    void EndSave(const std::string& result)
    {
        m_line->Show(result);
        Begin("What the player owns");
        Backend::Instance()->LoadGlobalInventory({});
    }

    // Replaces the current line, so the result of the previous step must be shown before this
    // call; later answers go to the new row.
    void Begin(const char* name)
    {
        m_line = std::make_shared<Line>(name, m_grid->Object());
        m_grid->Reposition();
    }

    Ref<Grid> m_grid;
    std::shared_ptr<Line> m_line; // the line that shows the current request
    Connections m_listening;
};

template <class Lines> Routine Build(Scene&)
{
    Camera& camera = UiRoot::Get().GetCamera();
    camera.clearsColor = true;
    camera.background = {0.08f, 0.1f, 0.2f, 1.0f};
    // Must come before the component is added, because OnCreated looks for gridServices under the
    // UI root and uses it without a check.
    Templates::Make("Gallery/Services", UiRoot::Get().Object());
    SceneObject::Create("Services").Add<Lines>();
    co_return;
}

}

// Has to run before the program checks the --scene option, which accepts only registered names.
void RegisterServicesGallery()
{
    Scenes::Register("Services", Build<ServiceList>);
    Scenes::Register("Backend", Build<BackendChain>);
}
