/*
 * Asks a server what a code is worth and later confirms that the reward was given, both through
 * the same request function. Two stored flags for each code link the steps: one says that the code
 * is used on this device, the other that the server knows it. The first is set before the
 * confirmation is sent, so a lost confirmation never makes the code usable here again. It is sent
 * again when the same code is entered once more.
 */
#include "services/liveops/ReedemRewardAPI.h"

#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/net/MainThread.h"
#include "engine/net/WebAddress.h"
#include "engine/net/WebRequest.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/ServerKeys.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/ServiceSettings.h"

#include <utility>

namespace ReedemRewardAPI {
namespace {

std::string CollectedKey(const std::string& id) { return id + "_RedeemReward_IsCollected"; }
std::string ReportedKey(const std::string& id) { return id + "_RedeemReward_DidSendAckToServer"; }

void SendRequest(const std::string& id, bool isCheck, std::function<void(const Json& answer)> callback)
{
    const std::string address = ServiceSettings::Get().gamesApiUrl + "redeemReward";
    // Nothing is sent to an address that fails this check. The callback gets an empty answer,
    // which Reedem reports as E000.
    if (!WebAddress::KeepsSecrets(address))
        return MainThread::Post([callback = std::move(callback)] { callback(Json()); });
    Json form = Json::Members{{"uniqueId", DeviceInfoManager::GetDeviceUniqueIdentifier()},
                              {"gameId", ProjectManager::GetInstance().GameId()},
                              {"redeemId", id}};
    // Only the question carries this field; a confirmation goes to the same address without it.
    if (isCheck) form.Set("requestType", "reedemReward");
    WebRequest request = WebRequest::Post(address, form.Write(), "application/json");
    ServerKeys::AddTo(request.headers); // only the player's own devices use up the player's codes
    request.timeoutSeconds = 20.0f;
    // Only this address was checked above, so the keys and the code mustn't follow a redirect to
    // another one.
    request.followsRedirects = false;
    request.Send({}, [callback = std::move(callback)](const WebResponse& response) {
        // A failed request, a body that can't be decrypted and invalid JSON all end as an empty
        // answer, so callers need only one error path.
        const std::string text = response.IsSuccess() ? CryptoUtil::DecryptData(response.body).value_or("") : "";
        callback(Json::Parse(text).ValueOr(Json()));
    });
}

bool IsOk(const Json& answer) { return Text::EqualsIgnoringCase(answer["status"].Text(), "ok"); }

const char* DescriptionOf(Error error)
{
    // In the order of Error's values, which serve as the index: E003 is 4, "Reward Already
    // Claimed". A new value needs a text here, or the access goes past the end.
    static constexpr const char* texts[] = {"", "Error in Network Connection", "Invalid Request, Parameter missing",
                                            "Entry Not Present In Database", "Reward Already Claimed"};
    return texts[static_cast<size_t>(error)];
}

ReedemRewardData Failed(const std::string& id, Error error, const std::string& message = {})
{
    return {.id = id, .errorCode = error, .errorDesc = message.empty() ? DescriptionOf(error) : message};
}

void ReportCollected(const std::string& id)
{
    if (QVPlayerPref::GetBool(ReportedKey(id), false)) return;
    // Any answer but "ok" stores false, so the next call sends the confirmation again.
    SendRequest(id, false, [id](const Json& answer) { QVPlayerPref::SetBool(ReportedKey(id), IsOk(answer)); });
}

}
}

void ReedemRewardAPI::Reedem(const std::string& id, std::function<void(const ReedemRewardData&)> callback)
{
    // Here the callback runs before Reedem returns; otherwise it runs when the answer arrives.
    if (QVPlayerPref::GetBool(CollectedKey(id), false)) {
        ReportCollected(id);
        return callback(Failed(id, Error::E003));
    }
    SendRequest(id, true, [id, callback = std::move(callback)](const Json& answer) {
        if (IsOk(answer)) return callback({.id = id, .developerData = answer["developerData"].Text()});
        const Error error = EnumFrom<Error>(answer["code"].Text()).value_or(Error::E000);
        // remembers the code as used on this device, too: the player has used it on another one
        if (error == Error::E003)
            for (const std::string& key : {CollectedKey(id), ReportedKey(id)}) QVPlayerPref::SetBool(key, true);
        // A failed answer whose code reads "None" becomes E000, since IsError() would otherwise
        // report success.
        callback(Failed(id, error == Error::None ? Error::E000 : error, answer["message"].Text()));
    });
}

void ReedemRewardAPI::SetCollected(const std::string& id)
{
    QVPlayerPref::SetBool(CollectedKey(id), true);
    ReportCollected(id);
}
