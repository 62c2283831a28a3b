#include "LinkDetector.h"

#include <QRegularExpression>
#include <array>

namespace {

/// What ends a sentence or closes a bracket around the address does not belong to it.
qsizetype lengthWithoutEnd(QStringView address) {
    constexpr QStringView endings = u".,;:!?'\")]}*_~";
    constexpr QStringView opening = u"([{";
    constexpr QStringView closing = u")]}";
    // By kind of bracket: how many close what the address doesn't open.
    std::array<qsizetype, 3> surplus{};
    for (qsizetype kind = 0; kind < 3; ++kind)
        surplus[kind] = address.count(closing[kind]) - address.count(opening[kind]);
    while (!address.isEmpty() && endings.contains(address.back())) {
        const auto kind = closing.indexOf(address.back());
        if (kind >= 0 && surplus[kind]-- <= 0)
            break;
        address.chop(1);
    }
    return address.size();
}

/// None when its last dot ended the sentence, too: "www.".
QUrl urlOf(const QString& address) {
    if (address.startsWith("www.", Qt::CaseInsensitive))
        return QUrl("http://" + address);
    if (address.contains("://"))
        return QUrl(address);
    return address.contains('@') ? QUrl("mailto:" + address) : QUrl();
}

} // namespace

std::vector<DetectedLink> detectLinks(const QString& text) {
    static const QRegularExpression address(
        // Marks of East Asian texts end an address without a space.
        R"((?<![a-z0-9_@./-])(?:(?:https?://|www\.)[^\s<>"“”‘’«»，。！？；：、（）【】《》「」『』]+)"
        R"(|(?<![%+])[a-z0-9._%+-]+@[a-z0-9-]+(?:\.[a-z0-9-]+)+))",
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
