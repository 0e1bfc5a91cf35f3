// Deletes the player's account with everything that the servers know of the player. This happens on a web page of the
// game's maker, which gets the player's identity as an encrypted text.
//
//     if (DeleteAccount::IsEnabled()) DeleteAccount::Send();
#pragma once

class Json;

namespace DeleteAccount {

/// Whether there is a web page that deletes accounts, and a remote variable allows its use.
bool IsEnabled();
/// Returns the player's names and ids at servers and social networks.
Json Identities();
/// Opens the page in the browser. Returns false if that isn't possible.
bool Send();

}
