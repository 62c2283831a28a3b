#pragma once

#include <QDateTime>
#include <QString>
#include <optional>

struct MessagePart;

/// How long the service can provide a downloaded file again. After that the file may be the only copy: it
/// stays until the user clears the chat.
namespace DownloadLifetime {

/// Seconds since 1970.
using Moment = double;
/// Of what can't be fetched any more.
constexpr Moment distantPast = -1e12;

/// Thumbnails and posters, which can be made again at any time.
bool isPreview(const QString& file);
/// None when it isn't known.
std::optional<Moment> deadline(const QString& file);
/// Without a date that can be read, the distant past.
Moment deadline(const MessagePart& part);
bool removable(const QString& file, const QDateTime& now);

/// Of several deadlines the earliest counts.
void record(const QString& file, Moment deadline);
void record(const QString& file, const MessagePart& part);

} // namespace DownloadLifetime
