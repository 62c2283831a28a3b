#include "ServiceText.h"

std::optional<QUrl> secureURL(const QString& text) {
    if (!text.startsWith(u"https:"))
        return std::nullopt;
    const QUrl url(text);
    if (!url.isValid() || url.host().isEmpty())
        return std::nullopt;
    return url;
}

bool sameText(const QString& one, const QString& other) {
    return one == other ||
           one.normalized(QString::NormalizationForm_C) == other.normalized(QString::NormalizationForm_C);
}

bool textBefore(const QString& one, const QString& other) {
    // UTF-8 sorts by code points, but UTF-16 doesn't.
    return one.normalized(QString::NormalizationForm_C).toUtf8() <
           other.normalized(QString::NormalizationForm_C).toUtf8();
}
