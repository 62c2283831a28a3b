#pragma once

#include <QString>
#include <QUrl>
#include <vector>

/// An address that stands in a plain text.
struct DetectedLink {
    qsizetype start;
    qsizetype length;
    QUrl url;
};

/// Web addresses, written out or beginning with "www.", and mail addresses, in the order of the text.
std::vector<DetectedLink> detectLinks(const QString& text);
