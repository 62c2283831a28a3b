#include "LinkWords.h"

#include "Hosts.h"
#include "LinkDetector.h"
#include "ShownName.h"

#include <algorithm>

namespace {

/// Turns round all letters after it.
constexpr QChar turningMark(0x202E);

/// The site of a page, or whom a mail goes to.
QString ownerOf(const QUrl& link) {
    return link.host().isEmpty() ? link.path().toLower() : withoutWww(link.host().toLower());
}

/// As others can't make it look like another place. The name of a site has room in it, however long.
QString written(const QUrl& link, QUrl::FormattingOptions without = QUrl::RemoveUserInfo) {
    constexpr qsizetype longest = 300;
    // What stands before the site's name is for signing in there, and can look like a name itself.
    const auto address = link.toString(QUrl::FullyEncoded | QUrl::RemoveUserInfo | without);
    return address.size() > longest ? address.first(longest) + u'…' : address;
}

} // namespace

bool LinkWords::mislead(const QString& words, const QUrl& link) {
    if (words.contains(turningMark))
        return true;
    // Invisible letters and wide ones make an address that looks like one and isn't found.
    const auto seen = shownName(words).normalized(QString::NormalizationForm_KC);
    return std::ranges::any_of(detectLinks(seen), [owner = ownerOf(link)](const DetectedLink& named) {
        return ownerOf(named.url) != owner;
    });
}

QString LinkWords::placeOf(const QUrl& link) {
    if (link.host().isEmpty())
        return link.path();
    return written(link, QUrl::RemoveQuery | QUrl::RemoveFragment);
}

QString LinkWords::addressBehind(const QString& words, const QUrl& link) {
    const auto named = detectLinks(words);
    const bool isAddress = named.size() == 1 && named.front().length == words.size() &&
                           named.front().url == link && link.userInfo().isEmpty();
    return isAddress ? QString() : written(link);
}
