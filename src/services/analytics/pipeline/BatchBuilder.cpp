/*
 * Turns events into JSON in two steps. SerializeEvent writes what is known about an event when it
 * happens, and this text waits in the record as PayloadJson. Build later reads the texts of a
 * batch back, merges each with the id, time and session of its record, and packs them with the
 * data of the device and the game into one request body. The member names that SerializeEvent
 * writes must match those that SessionWith reads, also for records that an earlier run of the game
 * has stored.
 */
#include "services/analytics/pipeline/BatchBuilder.h"

#include "engine/data/Json.h"
#include "services/analytics/QVAEventData.h"
#include "services/analytics/pipeline/QVALog.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/ProjectManager.h"

std::string BatchBuilder::SerializeEvent(const QVAEventData& event)
{
    // The 0 is never read back: SessionWith sends the record's `Seq` as the number.
    return Json(Json::Members{{"EventNumber", 0},
                              {"Name", event.EventName},
                              {"Subevent", event.SubEventName},
                              {"CurrencyType", event.CurrencyName},
                              {"CurrencyValue", event.CurrencyValue},
                              {"AccountBalance", event.AccountBalance},
                              {"ReferralUrl", ""},
                              {"NetworkStatus", ""}})
        .Write();
}

/// Returns a session that contains only this event, since the service expects each event inside one.
static Json SessionWith(const EventRecord& record, const Json& stored)
{
    const std::string& name = stored["Name"].Text();
    const Json event = Json::Members{{"EventID", record.EventId},
                                     {"EventNumber", record.Seq},
                                     {"TimestampTZ", record.TimestampTZ},
                                     {"TimezoneId", record.TimezoneId},
                                     {"Name", name.empty() ? record.Name : name},
                                     {"Subevent", stored["Subevent"].Text()},
                                     {"CurrencyType", stored["CurrencyType"].Text()},
                                     {"Timestamp", record.Timestamp},
                                     {"CurrencyValue", stored["CurrencyValue"].Text()},
                                     {"AccountBalance", stored["AccountBalance"].Text()},
                                     {"ReferralUrl", stored["ReferralUrl"].Text()},
                                     {"NetworkStatus", stored["NetworkStatus"].Text()}};
    return Json::Members{{"SessionID", record.SessionId}, {"Events", Json::Items{event}}};
}

BatchBuilder::Body BatchBuilder::Build(const std::vector<EventRecord>& events, const std::string& topic)
{
    Json::Items sessions;
    for (const EventRecord& record : events) {
        // A failure concerns just this record, so one damaged text can't hold up the rest of the
        // batch.
        const Result<Json> stored = Json::ParseObject(record.PayloadJson);
        if (stored)
            sessions.push_back(SessionWith(record, *stored));
        else
            QVALog::Error("BatchBuilder.Build", record.Name + " can't be read: " + stored.Error());
    }
    // Has to be counted here, since the sessions are moved into `data` below. If it is 0, the
    // dispatcher sends no request.
    const size_t included = sessions.size();
    // A random id that the game has made and keeps in its data folder. No other id is sent.
    const std::string device = DeviceInfoManager::GetDeviceUniqueIdentifier();
    const Json data = Json::Members{{"DeviceID", device},
                                    {"IdentifierForVendor", ""},
                                    {"GameVersion", DeviceInfoManager::GetBuildVersion()},
                                    {"GameID", ProjectManager::GetInstance().GameId()},
                                    {"Platform", "Android"},
                                    {"Device", DeviceInfoManager::GetDeviceModel() + "|API_Level" +
                                                   std::to_string(DeviceInfoManager::GetDeviceAPILevel())},
                                    {"VxUserId", ""},
                                    {"UniqueIdentifier", device},
                                    {"Sessions", std::move(sessions)}};
    // The data goes in as a text, not as an object: it is JSON within a JSON string, so its quotes
    // are escaped once more when the envelope is written.
    const Json entry = Json::Members{{"qva", data.Write()}};
    const Json envelope = Json::Members{{"__topic__", topic}, {"__source__", device}, {"__logs__", Json::Items{entry}}};
    return {envelope.Write(), included};
}
