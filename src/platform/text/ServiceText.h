#pragma once

#include <QUrl>
#include <optional>

/// Returns an address that may be loaded, or nothing if it isn't https or has no host.
std::optional<QUrl> secureURL(const QString& text);

/// Whether two texts are equal, even if they compose their characters differently.
bool sameText(const QString& one, const QString& other);
/// Whether `one` comes before `other` by code points, independently of any language.
bool textBefore(const QString& one, const QString& other);
