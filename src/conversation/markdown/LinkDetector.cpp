#include "LinkDetector.h"

#include <QRegularExpression>
#include <algorithm>
#include <array>

namespace {

/// Markdown's emphasis, as in "**see https://a.example/b**". If emphasis begins before an address, the mark
/// that closes it also ends the address. Other marks belong to the address, as in
/// "https://a.example/__init__".
class Emphasis {
public:
    explicit Emphasis(QStringView text)
        : text(text) {}

    /// Reads the text between two addresses.
    void read(qsizetype from, qsizetype to) {
        for (auto place = from; place < to; ++place) {
            if (text[place] == u'\n' && at(place - 1) == u'\n')
                open = {};
            if (const auto sign = signs.indexOf(text[place]); sign >= 0)
                place = pass(sign, place);
        }
    }

    /// Returns where the address ends: at a mark that closes emphasis, or else at `to`.
    qsizetype end(qsizetype from, qsizetype to) const {
        for (auto place = from; place < to; ++place) {
            const auto sign = signs.indexOf(text[place]);
            if (sign < 0 || !open[sign])
                continue;
            const auto last = lastOf(place);
            if (closes(sign, place, last))
                return place;
            place = last;
        }
        return to;
    }

private:
    static constexpr QStringView signs = u"*_~";

    QChar at(qsizetype place) const { return place >= 0 && place < text.size() ? text[place] : QChar(u'\n'); }
    qsizetype lastOf(qsizetype place) const {
        while (at(place + 1) == text[place])
            ++place;
        return place;
    }
    bool closes(qsizetype sign, qsizetype first, qsizetype last) const {
        return !at(first - 1).isSpace() && !(signs[sign] == u'_' && at(last + 1).isLetterOrNumber());
    }
    /// Handles a group of equal marks, which open or close emphasis. Returns the position of the last one.
    qsizetype pass(qsizetype sign, qsizetype first) {
        const auto last = lastOf(first);
        const bool opens =
            !at(last + 1).isSpace() && !(signs[sign] == u'_' && at(first - 1).isLetterOrNumber());
        open[sign] = open[sign] ? !closes(sign, first, last) : opens;
        return last;
    }

    QStringView text;
    std::array<bool, 3> open{};
};

/// Returns the length without a closing bracket that belongs to the text around the address.
qsizetype lengthInBrackets(QStringView address) {
    constexpr QStringView opening = u"([{";
    constexpr QStringView closing = u")]}";
    std::array<qsizetype, 3> depth{};
    for (qsizetype place = 0; place < address.size(); ++place) {
        if (const auto kind = opening.indexOf(address[place]); kind >= 0)
            ++depth[kind];
        else if (const auto closed = closing.indexOf(address[place]); closed >= 0 && --depth[closed] < 0)
            return place;
    }
    return address.size();
}

/// Returns the length without the next word, which Korean, Japanese and others append directly:
/// "https://a.example에서". The last part of a host's name never mixes scripts.
qsizetype lengthWithoutNextWord(QStringView address) {
    const auto isEnd = [](QChar letter) { return QStringView(u"/?#").contains(letter); };
    const auto scheme = address.indexOf(u"://");
    const auto site = scheme < 0 ? 0 : scheme + 3;
    const auto siteEnd = std::find_if(address.begin() + site, address.end(), isEnd) - address.begin();
    const auto last = std::max(site, address.first(siteEnd).lastIndexOf(u'.') + 1);
    if (last == siteEnd || address[last] > u'\x7f')
        return address.size();
    const auto next = std::find_if(address.begin() + last, address.begin() + siteEnd,
                                   [](QChar letter) { return letter.category() == QChar::Letter_Other; });
    return next - address.begin() == siteEnd ? address.size() : next - address.begin();
}

/// Returns the length without punctuation at the end, which belongs to the sentence.
qsizetype lengthInSentence(QStringView address) {
    while (!address.isEmpty() && QStringView(u".,;:!?'…|").contains(address.back()))
        address.chop(1);
    return address.size();
}

/// Returns an empty URL for a "www." that has just lost its dot as the end of a sentence.
QUrl urlOf(const QString& address) {
    if (address.startsWith("www.", Qt::CaseInsensitive))
        return QUrl("http://" + address);
    if (address.contains("://"))
        return QUrl(address);
    return address.contains('@') ? QUrl("mailto:" + address) : QUrl();
}

const QRegularExpression& addresses() {
    // Addresses don't begin within a word. In scripts without capitals they can, because these may not
    // separate words by spaces.
    static const QRegularExpression expression(
        R"((?<![\p{L&}0-9@./]|[\p{L&}0-9][_-])(?:https?://|www\.))"
        // Punctuation of other scripts ends an address without a space, and so do direction marks.
        R"([^\s<>"`“”‘’«»，。！？；：、（）【】《》「」『』،؛؟۔।॥\x{200e}\x{200f}\x{202a}-\x{202e}\x{2066}-\x{2069}]+)"
        R"(|(?<![\p{L&}\x{300}-\x{36f}0-9_@./%+]|[\p{L&}\x{300}-\x{36f}0-9._%+-]-))"
        R"((?![.-])[\p{L&}\x{300}-\x{36f}0-9._%+-]++@)"
        R"([\p{L&}\x{300}-\x{36f}0-9-]++(?:\.[\p{L&}\x{300}-\x{36f}0-9-]+)++(?!\.\p{L}))",
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption);
    return expression;
}

} // namespace

std::vector<DetectedLink> detectLinks(const QString& text) {
    std::vector<DetectedLink> links;
    Emphasis emphasis(text);
    qsizetype read = 0;
    auto matches = addresses().globalMatch(text);
    while (matches.hasNext()) {
        const auto match = matches.next();
        const auto start = match.capturedStart();
        emphasis.read(read, start);
        auto address = QStringView(text).sliced(start, emphasis.end(start, match.capturedEnd()) - start);
        address = address.first(lengthInBrackets(address));
        address = address.first(lengthWithoutNextWord(address));
        address = address.first(lengthInSentence(address));
        read = start + address.size();
        const auto url = urlOf(address.toString());
        if (url.isValid() && (url.scheme() == u"mailto" || !url.host().isEmpty()))
            links.push_back({start, address.size(), url});
    }
    return links;
}
