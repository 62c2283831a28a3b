#pragma once

#include <QDateTime>
#include <QString>
#include <optional>

struct MessagePart;

/// How long the service can provide a downloaded file again. Afterwards, the download may be the only copy,
/// and is kept until the user clears the chat.
namespace DownloadLifetime {

/// Seconds since 1970.
using Moment = double;
/// The deadline of files that can't be downloaded again.
constexpr Moment distantPast = -1e12;

/// Thumbnails and posters, which can be created again at any time.
bool isPreview(const QString& file);
/// Returns nothing if the deadline is unknown.
std::optional<Moment> deadline(const QString& file);
/// Returns `distantPast` if the date is missing or invalid.
Moment deadline(const MessagePart& part);
bool removable(const QString& file, const QDateTime& now);

/// Stores a deadline, unless an earlier one is already stored.
void record(const QString& file, Moment deadline);
void record(const QString& file, const MessagePart& part);

} // namespace DownloadLifetime
