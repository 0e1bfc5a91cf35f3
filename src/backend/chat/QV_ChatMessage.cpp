#include "backend/chat/QV_ChatMessage.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/UserNameRules.h"

bool QV_ChatMessage::IsMatched(const std::string& uName) const { return UserNameRules::IsMatched(fromName, uName); }

bool QV_ChatMessage::IsMine() const { return IsMatched(QV_AsyncMultiplayer::userName); }
