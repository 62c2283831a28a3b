#pragma once

#include <QUrl>
#include <vector>

struct ChatMessage;

/// The web addresses in a message's text, each once, in their order.
std::vector<QUrl> sharedLinks(const ChatMessage& message);
