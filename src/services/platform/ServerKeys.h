// By which the game's servers know this device. Each has a key of its own, so that none can speak for the player at
// another one. A server that knows the device by an earlier key changes it for its own when he logs in: it may have
// another address by now, or come from when one key was for all. Main thread only.
#pragma once

#include "engine/data/Json.h"

class WebHeaders;

namespace ServerKeys {

/// For each question to the game's servers.
void AddTo(WebHeaders& headers);

/// The server has refused the login. Where it proves that it knows the device by an earlier key, that one is shown from
/// now on: it's worth another try.
bool ShowKnown(const Json& proofs);
/// The same without a proof, for the key that was once for all servers. It is for the one where he is at home, which
/// may come from that time, too.
bool ShowOldest();
/// What the server says of a login: it may know the device by its own key from now on, or prove that it knows another.
void TakeAnswer(const Json& login);

/// Only who knows the one key can tell it, and at that address only. Both keys are what servers keep of them.
std::string Proof(const std::string& known, const std::string& address, const std::string& own);

}
