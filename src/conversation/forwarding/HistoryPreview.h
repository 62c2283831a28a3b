#pragma once

#include <QStringList>
#include <QVariantMap>

struct ForwardedHistory;

// What tells of messages that were forwarded as one.

/// Who talks in them, or where.
QString displayTitle(const ForwardedHistory& history);
/// The first two messages.
QStringList previewLines(const ForwardedHistory& history);

/// What shows them, as `MessageContent` takes it.
QVariantMap historyElement(const ForwardedHistory& history);
