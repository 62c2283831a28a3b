#pragma once

#include <QString>
#include <QUrl>
#include <vector>

/// A web or mail address in a plain text.
struct DetectedLink {
    qsizetype start;
    qsizetype length;
    QUrl url;
};

/// Finds web addresses, which start with "http://", "https://" or "www.", and mail addresses.
std::vector<DetectedLink> detectLinks(const QString& text);
