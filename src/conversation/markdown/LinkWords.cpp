#include "LinkWords.h"

#include "Hosts.h"
#include "LinkDetector.h"
#include "ShownName.h"

#include <QRegularExpression>
#include <QSet>
#include <unicode/uspoof.h>

namespace {

/// The right-to-left override, which reverses the text after it.
constexpr QChar turningMark(0x202E);

/// The host of a web address, or the recipient of a mail address.
QString ownerOf(const QUrl& link) {
    return link.host().isEmpty() ? link.path().toLower() : withoutWww(link.host().toLower());
}

/// Returns the address in its encoded form, which can't imitate others. The limit is longer than any host's
/// name.
QString written(const QUrl& link, QUrl::FormattingOptions without = QUrl::RemoveUserInfo) {
    constexpr qsizetype maxLength = 300;
    // Remove the user name, because it could look like the host's name.
    const auto address = link.toString(QUrl::FullyEncoded | QUrl::RemoveUserInfo | without);
    return address.size() > maxLength ? address.first(maxLength) + u'…' : address;
}

/// Returns whether this is a variation selector. Most letters have no variations, so that it is invisible.
bool choosesForm(char32_t letter) {
    return (letter >= 0xFE00 && letter <= 0xFE0F) || (letter >= 0xE0100 && letter <= 0xE01EF);
}

/// Removes invisible characters and normalizes wide ones. Otherwise, they could hide an address from the
/// search.
QString seenIn(const QString& words) {
    QString seen;
    for (const char32_t letter : visibleText(words).normalized(QString::NormalizationForm_KC).toUcs4())
        if (!choosesForm(letter) && QChar::category(letter) != QChar::Other_Format)
            seen += QStringView(QChar::fromUcs4(letter));
    return seen;
}

QSet<QString> placesIn(const QString& words) {
    // People also read "bank.com" as an address. File names have other endings, and "ASP.NET" is no address.
    static const QRegularExpression bareSite(
        R"((?<![\w.@-])((?:[\w-]+\.)+(?:net|(?i:com|org|edu|gov|info|bank|eu|uk|ie|de|at|ch|fr|it|es|pt|nl|be|)"
        R"(dk|se|no|fi|cz|us|ca|au|nz|jp|cn|kr|br|mx|ru|ua|tr|za)))(?!\.?[\w-]))",
        QRegularExpression::UseUnicodePropertiesOption);
    QSet<QString> places;
    for (const auto& named : detectLinks(words))
        places += ownerOf(named.url);
    if (places.isEmpty() && !words.contains(u' '))
        if (const auto site = bareSite.match(words); site.hasMatch())
            places += ownerOf(QUrl("http://" + site.captured(1)));
    return places;
}

bool isAscii(QStringView text) {
    return std::ranges::all_of(text, [](QChar letter) { return letter < u'\x80'; });
}

/// Returns the same text for all texts that look alike. It is ASCII if they look like ASCII.
QString looksOf(QStringView text) {
    UErrorCode error = U_ZERO_ERROR;
    static auto* const checker = uspoof_open(&error);
    QString looks(8 * text.size() + 8, Qt::Uninitialized);
    const auto size = uspoof_getSkeleton(checker, 0, text.utf16(), int(text.size()),
                                         reinterpret_cast<UChar*>(looks.data()), int(looks.size()), &error);
    return U_SUCCESS(error) ? looks.first(size) : QString();
}

/// Returns whether people could take this part of a host's name for another one in ASCII.
bool imitatesAscii(QString part) {
    // ICU compares these with "ae" and "oe", but they look different.
    part.removeIf([](QChar letter) { return letter == u'æ' || letter == u'œ'; });
    return !isAscii(part) && isAscii(looksOf(part));
}

} // namespace

bool LinkWords::imitates(const QUrl& link) {
    if (!link.userInfo().isEmpty())
        return true;
    const auto parts = link.host().split(u'.');
    // Names with an ending in another script, such as "сос.рф", look like no ASCII name.
    return isAscii(parts.back()) && std::ranges::any_of(parts, imitatesAscii);
}

bool LinkWords::isMisleading(const QString& words, const QList<QUrl>& links) {
    if (words.contains(turningMark))
        return true;
    auto places = placesIn(seenIn(words));
    if (places.isEmpty())
        return false;
    if (std::ranges::any_of(links, imitates))
        return true;
    for (const auto& link : links)
        places += ownerOf(link);
    return places.size() > 1;
}

QString LinkWords::placeOf(const QUrl& link) {
    if (link.host().isEmpty())
        return link.path();
    return written(link, QUrl::RemoveQuery | QUrl::RemoveFragment);
}

QString LinkWords::hiddenAddress(const QString& words, const QUrl& link) {
    const auto address = written(link);
    const auto named = detectLinks(words);
    const bool isAddress = named.size() == 1 && named.front().length == words.size() &&
                           named.front().url == link && !imitates(link);
    return isAddress || words == address ? QString() : address;
}
