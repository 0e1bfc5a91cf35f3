/*
 * Copies a folder's JSON files into the database as documents, all within one request. Account and
 * group files come first, then the shared items, and last a marker that makes later calls return
 * at once.
 */
#include "server/data/OldFolder.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"

namespace Servers {

/// Stores an account or a clan from its file. Its long parts become documents of their own.
static void Take(Documents& documents, const std::string& kind, const std::string& id, Json whole)
{
    for (const char* part : {"states", "history", "messages", "trail", "activities"})
        if (const Json* found = whole.Find(part)) {
            // Copied before the removal, since `found` points into `whole`. The part keeps its
            // owner's id, under its own kind.
            documents.Make(part, id) = *found;
            whole.Remove(part);
        }
    documents.Make(kind, id) = std::move(whole);
}

void OldFolder::TakeOver(const std::string& folder, Documents& documents)
{
    if (documents.Find("shared", "taken over")) return;
    for (const char* room : {"", "/groups"})
        for (const std::string& name : Files::List(folder + room))
            if (const auto one = name.ends_with(".json")
                                     ? KeptFiles::Read(folder + room + "/" + name, Json::ParseObject)
                                     : std::nullopt) {
                // Without "vantorix_id", the file names its kind itself: {"id": "7", "kind":
                // "clan"} becomes document "7" of kind "clan".
                const bool isPlayer = one->Has("vantorix_id");
                const std::string& id = (*one)[isPlayer ? "vantorix_id" : "id"].Text();
                if (!id.empty()) Take(documents, isPlayer ? "player" : (*one)["kind"].Text(), id, *one);
            }
    const Json items = KeptFiles::Read(folder + "/shared/items.json", [](const std::string& text) {
                           return Json::Parse(text);
                       }).value_or(Json());
    for (const Json& item : items.AllItems()) Take(documents, "item", item["id"].Text(), item);
    // Stored together with the documents or not at all, so after a failed Keep the next call
    // starts over.
    documents.Make("shared", "taken over").Set("from", folder);
    if (!documents.Keep()) Log::Error("What lies in " + folder + " couldn't be taken over");
}

}
