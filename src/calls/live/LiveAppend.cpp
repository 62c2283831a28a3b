#include "LiveAppend.h"

#include "Json.h"

#include <QTextBoundaryFinder>

namespace {

/// In bytes of UTF-8.
constexpr qsizetype maxPieceLength = 500;

} // namespace

QByteArray LiveAppend::message() const {
    return compactJson(QJsonObject{
        {"type", kind == Kind::commentary ? "session.commentary.append" : "session.thinking.append"},
        {"event_id", QUuid::createUuid().toString(QUuid::WithoutBraces)},
        {"delegation_id", delegation ? QJsonValue(*delegation) : QJsonValue(QJsonValue::Null)},
        {"content", content}});
}

std::vector<QString> liveContextChunks(const QString& text) {
    std::vector<QString> pieces;
    qsizetype length = maxPieceLength;
    const auto add = [&](const QString& part) {
        const auto size = part.toUtf8().size();
        if (length + size > maxPieceLength) {
            pieces.emplace_back();
            length = 0;
        }
        pieces.back() += part;
        length += size;
    };
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, text);
    for (qsizetype start = 0; characters.toNextBoundary() > 0; start = characters.position()) {
        const auto character = text.sliced(start, characters.position() - start);
        if (character.toUtf8().size() <= maxPieceLength) {
            add(character);
            continue;
        }
        length = maxPieceLength;
        for (const char32_t scalar : character.toUcs4())
            add(QString::fromUcs4(&scalar, 1));
    }
    return pieces;
}
