/*
 * Puts two packaged news items, each a picture and a JSON file, into the server's folder at its
 * first start.
 */
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "server/starters/Starters.h"
#include "services/utilities/Util.h"

void Starters::WriteNews(const std::string& folder)
{
    // An existing folder is left alone, even if empty, so news that the operator removed stay
    // away.
    if (Util::IsDirectoryExist(folder + "/news")) return;
    for (const char* name : {"Shelves", "Friends"})
        for (const std::string& file : {Text::Format("/pictures/{0}.png", name), Text::Format("/news/{0}.json", name)})
            if (const auto bytes = Resources::ReadFile("services/news" + file.substr(file.rfind('/'))))
                (void)Files::Write(folder + file, *bytes);
}
