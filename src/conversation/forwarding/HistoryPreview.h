#pragma once

#include <QStringList>
#include <QVariantMap>

struct ForwardedHistory;

// Summaries of messages that were forwarded as one.

/// The names of the senders, or the title of the chat if there are too many.
QString displayTitle(const ForwardedHistory& history);
/// The first two messages.
QStringList previewLines(const ForwardedHistory& history);

/// Describes the card for `MessageContent`.
QVariantMap historyElement(const ForwardedHistory& history);
