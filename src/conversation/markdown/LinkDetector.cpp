#include "LinkDetector.h"

#include <QRegularExpression>

namespace {

constexpr QStringView closing = u".,;:!?'\")]}*_~";

/// What ends a sentence or closes a bracket around the address does not belong to it.
qsizetype lengthWithoutEnd(QStringView address) {
    while (!address.isEmpty() && closing.contains(address.back())) {
        const auto last = address.back();
        const QChar opening = last == ')' ? '(' : last == ']' ? '[' : last == '}' ? '{' : QChar();
        if (!opening.isNull() && address.count(opening) >= address.count(last))
            break;
        address.chop(1);
    }
    return address.size();
}

QUrl urlOf(const QString& address) {
    if (address.startsWith("www.", Qt::CaseInsensitive))
        return QUrl("http://" + address);
    if (address.contains("://"))
        return QUrl(address);
    return QUrl("mailto:" + address);
}

} // namespace

std::vector<DetectedLink> detectLinks(const QString& text) {
    static const QRegularExpression address(
        // Marks of East Asian texts end an address without a space.
        R"((?<![a-z0-9_@./-])(?:(?:https?://|www\.)[^\s<>"“”‘’«»，。！？；：、（）【】《》「」『』]+)"
        R"(|[a-z0-9._%+-]+@[a-z0-9-]+(?:\.[a-z0-9-]+)+))",
        QRegularExpression::CaseInsensitiveOption);

    std::vector<DetectedLink> links;
    auto matches = address.globalMatch(text);
    while (matches.hasNext()) {
        const auto match = matches.next();
        const auto length = lengthWithoutEnd(match.capturedView());
        const auto url = urlOf(text.mid(match.capturedStart(), length));
        if (url.isValid() && (url.scheme() == u"mailto" || !url.host().isEmpty()))
            links.push_back({match.capturedStart(), length, url});
    }
    return links;
}
