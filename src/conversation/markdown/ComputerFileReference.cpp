#include "ComputerFileReference.h"

#include <QRegularExpression>
#include <QStringDecoder>
#include <QUrl>
#include <algorithm>

namespace {

/// Decodes percent-encoding. Returns nothing if that is invalid.
std::optional<QString> decoded(const QString& text) {
    static const QRegularExpression brokenEscape("%(?![0-9A-Fa-f]{2})");
    if (text.contains(brokenEscape))
        return std::nullopt;
    QStringDecoder utf8(QStringDecoder::Utf8);
    const QString path = utf8(QByteArray::fromPercentEncoding(text.toUtf8()));
    return utf8.hasError() ? std::nullopt : std::optional(path);
}

} // namespace

std::optional<QString> ComputerFileReference::pathFrom(const QString& destination) {
    static const QRegularExpression lineAnchor(R"(#L\d+(?:C\d+)?(?:-L?\d+(?:C\d+)?)?$)");
    static const QRegularExpression lineSuffix(R"(:\d+(?::\d+)?$)");
    static const QRegularExpression address(R"(^(?:[a-z][a-z\d+.-]*:|//|#))",
                                            QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression knownRoot(
        "^/(?:home|Users|Volumes|tmp|private|var|mnt|workspace|root|etc|opt|usr)(?:/|$)");
    static const QRegularExpression fileName(R"(^[^?#]+\.[a-z\d]{1,12}$)",
                                             QRegularExpression::CaseInsensitiveOption);

    auto candidate = destination;
    const bool isFileURL = destination.startsWith("file://", Qt::CaseInsensitive);
    if (isFileURL) {
        const QUrl url(destination);
        if (!url.isValid() || (!url.host().isEmpty() && url.host() != u"localhost"))
            return std::nullopt;
        candidate = url.path(QUrl::FullyEncoded);
    }
    auto path = decoded(candidate);
    // People paste paths into terminals, where a line break would run everything before it as a command.
    const auto isControl = [](QChar letter) { return letter.category() == QChar::Other_Control; };
    if (!path || path->isEmpty() || std::ranges::any_of(*path, isControl))
        return std::nullopt;
    path->remove(lineAnchor);
    path->remove(lineSuffix);
    if (!isFileURL && address.match(*path).hasMatch())
        return std::nullopt;

    const bool isRelative = path->startsWith("~/") || path->startsWith("./") || path->startsWith("../") ||
                            (!path->startsWith('/') && fileName.match(*path).hasMatch());
    return isRelative || knownRoot.match(*path).hasMatch() ? path : std::nullopt;
}
