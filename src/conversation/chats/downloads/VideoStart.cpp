#include "VideoStart.h"

#include "Http.h"
#include "IncomingFile.h"
#include "MediaFailure.h"
#include "MediaFiles.h"

#include <QFile>

namespace {

/// How much is loaded of the beginning and of the end. The first frames are at the beginning, and the index
/// is at either of them.
constexpr qint64 pieceSize = 1 << 20;

struct Piece {
    QByteArray content;
    /// The size of the whole file.
    qint64 size = 0;
};

Task<Piece> fetch(HttpSession& http, QUrl video, QString range) {
    auto answer = co_await http.open({.url = video, .headers = {{"Range", "bytes=" + range}}});
    const auto place = answer.head().headers.find("content-range");
    if (answer.head().status != 206 || place == answer.head().headers.end())
        throw MediaFailure(QStringLiteral("It comes only as a whole."));
    Piece piece{.size = place->second.section('/', -1).toLongLong()};
    while (piece.content.size() <= pieceSize) {
        const auto more = co_await answer.read();
        if (more.isEmpty())
            break;
        piece.content += more;
    }
    co_return piece;
}

} // namespace

Task<QImage> readVideoStart(QUrl video, const RecentChats& account) {
    const IncomingFile incoming(account);
    HttpSession http;
    const auto start = co_await fetch(http, video, QStringLiteral("0-%1").arg(pieceSize - 1));
    const auto end = co_await fetch(http, video, QStringLiteral("-%1").arg(pieceSize));
    QFile file(incoming.path);
    // The gap between them takes no space: the file is sparse.
    const bool written = file.open(QFile::ReadWrite) && file.write(start.content) == start.content.size() &&
                         file.resize(start.size) && file.seek(start.size - end.content.size()) &&
                         file.write(end.content) == end.content.size() && file.flush();
    if (!written)
        throw MediaFailure(file.errorString());
    co_return (co_await readPoster(incoming.path)).picture;
}
