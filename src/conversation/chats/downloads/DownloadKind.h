#pragma once

#include <QString>
#include <array>

/// The kinds of downloads, which are counted, stopped and deleted separately.
enum class DownloadKind { photos, videos, audio, files };

constexpr std::array downloadKinds{DownloadKind::photos, DownloadKind::videos, DownloadKind::audio,
                                   DownloadKind::files};

/// Determined from the name of the file in the account's media folder.
DownloadKind downloadKindOf(const QString& file);
/// "Voice messages", for example.
QString titleOf(DownloadKind kind);
