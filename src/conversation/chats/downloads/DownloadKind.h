#pragma once

#include <QString>
#include <array>

/// What a download is: they are counted, stopped and cleared by it.
enum class DownloadKind { photos, videos, audio, files };

constexpr std::array downloadKinds{DownloadKind::photos, DownloadKind::videos, DownloadKind::audio,
                                   DownloadKind::files};

/// By its place in an account's media folder.
DownloadKind downloadKindOf(const QString& file);
/// "Voice messages", for example.
QString titleOf(DownloadKind kind);
