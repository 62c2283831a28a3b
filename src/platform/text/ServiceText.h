#pragma once

#include <QUrl>
#include <optional>

/// An address that may be loaded: https, with a host. None for any other text.
std::optional<QUrl> secureURL(const QString& text);

/// Whether two texts are the same to a reader, however their characters are composed.
bool sameText(const QString& one, const QString& other);
/// The order of two texts by their characters, not by any language's rules.
bool textBefore(const QString& one, const QString& other);
