// The player wants his account deleted, with all that the servers know of him. A page of the game's maker does it; it
// is told who he is, in a text that only the maker can read.
//
//     if (DeleteAccount::IsEnabled()) DeleteAccount::Send();
#pragma once

class Json;

namespace DeleteAccount {

/// Where there is such a page, and a remote variable allows it.
bool IsEnabled();
/// What servers and social networks call him.
Json Identities();
/// Opens the page in the browser. False where that can't be.
bool Send();

}
