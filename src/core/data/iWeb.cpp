#include "core/data/iWeb.h"

#include "engine/base/program/Log.h"
#include "engine/data/Json.h"
#include "engine/net/WebRequest.h"

Routine iWeb::GetObjectAsync(std::string path, Place object, CallBack callBack)
{
    auto transfer = WebRequest::Get(path).Send();
    co_await transfer->Finished();
    // only successful answers count, since an error page may be JSON, too
    bool hasAnswer = transfer->Response().IsSuccess();
    Result<Json> data = Json::Parse(transfer->Response().body);
    MemberPlace place = hasAnswer && data ? object() : MemberPlace();
    bool isRead = place && place.FillFrom(*data);
    if (isRead) place.MarkChanged();
    if (callBack) callBack(isRead);
}

Routine iWeb::SetObjectAsync(std::string path, Place, CallBack callBack)
{
    Log::Error("nothing can be written to " + path);
    if (callBack) callBack(false);
    co_return;
}
