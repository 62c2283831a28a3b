#pragma once

#include "HistoryPage.h"

#include <QString>
#include <optional>
#include <vector>

struct History;

/// The live voice session in which a message was spoken, or which sent it for the user.
std::optional<QString> spokenSession(const ChatMessage& message);
/// The messages that an agent's text replies to. The reply belongs to the same session as they do.
std::vector<QString> voiceSources(const ChatMessage& message);
/// Returns the spoken messages of a session in order, followed by the person's requests and their answers.
std::vector<SharedMessage> callLines(const History& history, const QString& session);
