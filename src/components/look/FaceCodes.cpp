#include "FaceCodes.h"

#include "FaceCatalog.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QMimeData>
#include <QRegularExpression>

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

} // namespace

std::vector<FaceCodes::Place> FaceCodes::find(const QString& text) {
    std::vector<Place> found;
    if (!text.contains('['))
        return found;
    // Code, addresses and markdown links come first: what they hold is passed over, also when they begin
    // within brackets that are no face.
    static const QRegularExpression wanted(
        R"((?:`+[\s\S]*?(?:`+|$)|https?://[^\s]+|\[(?:[^\[\]]|\[[^\[\]]*\])*\]\([^)]+\))|(\[[^\[\]\r\n`:]+\]))",
        QRegularExpression::UseUnicodePropertiesOption);
    for (auto matches = wanted.globalMatch(text); matches.hasNext();) {
        const auto match = matches.next();
        if (const auto* const face = FaceCatalog::face(match.captured(1)))
            found.push_back({match.capturedStart(), match.capturedLength(), FaceCatalog::character(*face)});
    }
    return found;
}

QString FaceCodes::shown(const QString& text) {
    auto result = text;
    const auto found = find(text);
    for (auto code = found.rbegin(); code != found.rend(); ++code)
        result.replace(code->start, code->length, code->face);
    return result;
}

QString FaceCodes::written(const QString& text) {
    return replaced(text, &FaceCatalog::Face::code);
}

QString FaceCodes::plain(const QString& text) {
    return replaced(text, &FaceCatalog::Face::emoji);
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
        // To ask another program for its text would make this one wait.
        if (const auto* const data = clipboard->mimeData(mode); !data || data->inherits("QInternalMimeData"))
            return;
        const auto text = clipboard->text(mode);
        if (const auto codes = written(text); codes != text)
            clipboard->setText(codes, mode);
    });
}
