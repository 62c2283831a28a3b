#include "FaceCodes.h"

#include "FaceCatalog.h"
#include "PhoneNumberMarks.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>
#include <QRegularExpression>
#include <algorithm>

namespace {

QString replaced(const QString& text, QString FaceCatalog::Face::* with) {
    QString result;
    qsizetype done = 0;
    for (qsizetype place = 0; place < text.size(); ++place) {
        if (const auto* const face = FaceCatalog::face(text[place])) {
            result += QStringView(text).sliced(done, place - done);
            result += face->*with;
            done = place + 1;
        }
    }
    return done == 0 ? text : result += QStringView(text).sliced(done);
}

/// A code in a text, and the character that replaces it.
struct FaceCode {
    qsizetype start;
    qsizetype length;
    QChar face;
};

std::vector<FaceCode> codesIn(const QString& text) {
    std::vector<FaceCode> found;
    if (!text.contains('['))
        return found;
    // Matches code, addresses and Markdown links first, so that nothing in them is replaced, even if they
    // begin within other brackets.
    static const QRegularExpression wanted(
        R"((?:`+[\s\S]*?(?:`+|$)|https?://[^\s]+|\[(?:[^\[\]]|\[[^\[\]]*\])*\]\([^)]+\))|(\[[^\[\]\r\n`:]+\]))",
        QRegularExpression::UseUnicodePropertiesOption);
    // No link ends after the last `)`. Hide each later `(`, because otherwise the expression would search for
    // the end of a link up to the end of the text.
    auto searched = text;
    std::replace(searched.begin() + text.lastIndexOf(')') + 1, searched.end(), QChar('('), QChar('.'));
    for (auto matches = wanted.globalMatch(searched); matches.hasNext();) {
        const auto match = matches.next();
        if (const auto* const face = FaceCatalog::face(match.captured(1)))
            found.push_back({match.capturedStart(), match.capturedLength(), FaceCatalog::character(*face)});
    }
    return found;
}

} // namespace

QString FaceCodes::shown(const QString& text) {
    QString result;
    qsizetype done = 0;
    for (const auto& code : codesIn(text)) {
        result += QStringView(text).sliced(done, code.start - done);
        result += code.face;
        done = code.start + code.length;
    }
    return done == 0 ? text : result += QStringView(text).sliced(done);
}

QString FaceCodes::written(const QString& text) {
    return replaced(text, &FaceCatalog::Face::code);
}

QString FaceCodes::plain(const QString& text) {
    return replaced(text, &FaceCatalog::Face::emoji);
}

std::vector<FaceCodes::Change> FaceCodes::corrections(const QString& shown) {
    const auto right = FaceCodes::shown(written(shown));
    std::vector<Change> changes;
    // `shown` and `right` have the same content. Where they differ, one contains the character of a face and
    // the other its code.
    for (qsizetype place = 0, at = 0; place < shown.size(); ++place, ++at) {
        if (shown[place] == right[at])
            continue;
        if (const auto* const face = FaceCatalog::face(shown[place])) {
            changes.push_back({place, 1, face->code});
            at += face->code.size() - 1;
        } else {
            const auto length = FaceCatalog::face(right[at])->code.size();
            changes.push_back({place, length, right[at]});
            place += length - 1;
        }
    }
    return changes;
}

qsizetype FaceCodes::writtenPlace(const QString& shown, qsizetype place) {
    return written(shown.left(place)).size();
}

qsizetype FaceCodes::shownPlace(const QString& shown, qsizetype place) {
    qsizetype result = 0;
    for (; result < shown.size(); ++result) {
        const auto* const face = FaceCatalog::face(shown[result]);
        place -= face ? face->code.size() : 1;
        if (place < 0)
            break;
    }
    return result;
}

void FaceCodes::watchClipboard() {
    auto* const clipboard = QGuiApplication::clipboard();
    QObject::connect(clipboard, &QClipboard::changed, clipboard, [clipboard](QClipboard::Mode mode) {
        // Ignore data of other programs, because reading it would block this one until they answer.
        if (const auto* const data = clipboard->mimeData(mode); !data || data->inherits("QInternalMimeData"))
            return;
        const auto text = clipboard->text(mode);
        if (const auto copied = withoutPhoneNumberMarks(written(text)); copied != text)
            clipboard->setText(copied, mode);
    });
}
