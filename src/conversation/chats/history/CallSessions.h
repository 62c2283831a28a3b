#pragma once

#include "HistoryPage.h"

#include <QString>
#include <optional>
#include <vector>

struct History;

/// The live voice session that a message was spoken in, or sent by on the user's behalf.
std::optional<QString> spokenSession(const ChatMessage& message);
/// The messages that an agent's text answers. Through them an answer belongs to the session of its question.
std::vector<QString> voiceSources(const ChatMessage& message);
/// What was said in one session, in the order in which it was, then what was asked for and answered.
std::vector<SharedMessage> callLines(const History& history, const QString& session);
