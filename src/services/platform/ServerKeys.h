// The keys by which the game's servers recognise this device. Each server has a key of its own, so that no server can
// pretend to be the player at another one. A server that knows the device by an earlier key replaces that key at the
// next login: its address may have changed, or the key may be from the time when there was one for all servers. Main
// thread only.
#pragma once

#include "engine/data/Json.h"

class WebHeaders;

namespace ServerKeys {

/// Adds the device's key to a request to the game's servers.
void AddTo(WebHeaders& headers);

/// Called when a login was refused. If the server proves that it knows the device by an earlier key, that key is sent
/// from now on; then this returns true, and the login should be tried again.
bool UseKnownKey(const Json& proofs);
/// Called when a login was refused: from now on, sends the old key that all servers once got. Only the home server gets
/// it, since it may know the device by that key. If the result is true, the login should be tried again.
bool UseOldestKey();
/// Handles the server's answer to a login. It says whether the server has stored the device's new key, or it proves
/// that the server knows the device by an earlier key.
void HandleLoginAnswer(const Json& login);

/// Returns a proof that a server knows the key `known`: nobody can compute the proof without this key. The proof is
/// only valid for the server at `address`. Both keys are passed in the form in which servers store them.
std::string Proof(const std::string& known, const std::string& address, const std::string& own);

}
