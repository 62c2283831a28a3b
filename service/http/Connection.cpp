#include "Connection.h"

#include "Exchange.h"

#include <QBuffer>
#include <QFile>
#include <QJsonDocument>
#include <QSslSocket>
#include <QTemporaryFile>
#include <QTimer>

namespace service {

namespace {

constexpr qint64 headLimit = 64 << 10;
constexpr qint64 writeBuffer = 1 << 20;

/// Splits a text at the first separator. If there is none, the second part is empty.
std::pair<QByteArray, QByteArray> divide(const QByteArray& text, char separator) {
    const auto index = text.indexOf(separator);
    return index < 0 ? std::pair(text, QByteArray()) : std::pair(text.first(index), text.sliced(index + 1));
}

QString decode(QByteArray text) {
    return QString::fromUtf8(QByteArray::fromPercentEncoding(text.replace('+', ' ')));
}

void parseTarget(const QByteArray& target, Request& request) {
    const auto [path, query] = divide(target, '?');
    request.path = path;
    for (const auto& item : query.split('&')) {
        const auto [name, value] = divide(item, '=');
        if (!name.isEmpty())
            request.query[decode(name)] = decode(value);
    }
}

Request parseHead(const QByteArray& head) {
    const Refusal malformed{400, "The request is malformed."};
    const auto lines = head.split('\n');
    const auto first = lines.front().trimmed().split(' ');
    if (first.size() != 3 || !first[1].startsWith('/') || first[2] != "HTTP/1.1")
        throw malformed;
    Request request;
    request.method = first[0];
    parseTarget(first[1], request);
    for (const auto& line : lines.sliced(1)) {
        const auto colon = line.indexOf(':');
        if (colon < 1 || line.startsWith(' ') || line.startsWith('\t'))
            throw malformed;
        auto& value = request.headers[line.left(colon).toLower()];
        value += (value.isEmpty() ? "" : ", ") + line.sliced(colon + 1).trimmed();
    }
    return request;
}

/// Returns the first byte and the length of the range that a header requests. `size` is that of the file.
std::optional<std::pair<qint64, qint64>> parseRange(const QByteArray& header, qint64 size) {
    const auto bounds = header.mid(6).split('-');
    if (!header.startsWith("bytes=") || bounds.size() != 2)
        return std::nullopt;
    const auto first =
        bounds[0].isEmpty() ? std::max(0LL, size - bounds[1].toLongLong()) : bounds[0].toLongLong();
    const auto last =
        bounds[0].isEmpty() || bounds[1].isEmpty() ? size - 1 : std::min(size - 1, bounds[1].toLongLong());
    return std::pair(first, last - first + 1);
}

} // namespace

Connection::Connection(Routes& routes, QSslSocket* socket, Upgrade upgrade, QObject* parent)
    : QObject(parent)
    , routes(routes)
    , socket(socket)
    , upgrade(std::move(upgrade)) {
    socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    connect(socket, &QSslSocket::readyRead, this, &Connection::read);
    connect(socket, &QSslSocket::bytesWritten, this, &Connection::writeBody);
    connect(socket, &QSslSocket::encryptedBytesWritten, this, &Connection::writeBody);
    connect(socket, &QSslSocket::disconnected, this, [this] {
        this->socket->deleteLater();
        deleteLater();
    });
    // Read what has arrived before the signals were connected.
    QMetaObject::invokeMethod(this, &Connection::read, Qt::QueuedConnection);
}

bool Connection::isConnected() const {
    return socket->state() == QAbstractSocket::ConnectedState;
}

void Connection::read() {
    try {
        if (state == State::head)
            readHead();
        if (state == State::body)
            readBody();
        if (state == State::rejected)
            socket->readAll();
    } catch (const Refusal& refusal) {
        reject(refusal);
    }
}

void Connection::readHead() {
    const auto seen = socket->peek(headLimit);
    const auto end = seen.indexOf("\r\n\r\n");
    if (end < 0) {
        if (seen.size() == headLimit)
            throw Refusal{431, "The request's head is too large."};
        return;
    }
    request = parseHead(seen.left(end));
    request.client = socket->peerAddress();
    request.clientPort = socket->peerPort();
    request.servicePort = socket->localPort();
    headOnly = request.method == "HEAD";
    last = request.header("connection").toLower() == "close";
    range = request.header("range");
    unread = end + 4;
    route = &routes.match(request);
    fault = Routes::nextFault(*route);
    if (route->kind == Route::Kind::webSocket)
        return dispatch();

    socket->skip(std::exchange(unread, 0));
    if (route->kind == Route::Kind::upload) {
        request.file = std::make_shared<QTemporaryFile>();
        if (!request.file->open())
            throw Refusal{507, request.file->errorString()};
    }
    body = BodyReader(request.headers, request.file);
    if (request.header("expect").toLower() == "100-continue")
        socket->write("HTTP/1.1 100 Continue\r\n\r\n");
    state = State::body;
}

void Connection::readBody() {
    const auto whole = body.read(*socket);
    if (fault && fault->kind == Fault::uploadCut && body.isHalfRead()) {
        routes.record(*route, request);
        return cut();
    }
    if (!whole)
        return;
    request.body = std::move(body.memory);
    dispatch();
}

void Connection::dispatch() {
    state = State::answer;
    routes.record(*route, request);
    if (!fault)
        return handle();
    switch (fault->kind) {
    case Fault::refused:
        return respond({.status = fault->status,
                        .headers = {{"Content-Type", "application/json"}},
                        .body = fault->body});
    case Fault::held:
        return route->heldConnections.push_back(this);
    case Fault::delayed:
        return QTimer::singleShot(fault->span, this, &Connection::handle);
    case Fault::cut:
        return cut();
    default:
        handle();
    }
}

void Connection::handle() {
    if (!isConnected())
        return;
    if (route->kind == Route::Kind::webSocket) {
        if (request.header("upgrade").toLower() != "websocket")
            return reject({426, "Only a WebSocket is answered here."});
        socket->disconnect(this);
        upgrade(*route, request, socket);
        return deleteLater();
    }
    // The handler may answer before it returns, and then the next request already replaces this one.
    const auto handled = std::move(request);
    const Reply reply(std::make_shared<Exchange>(this));
    try {
        route->handler(handled, reply);
    } catch (const Refusal& refusal) {
        reply.refuse(refusal.status, refusal.detail);
    } catch (const std::exception& error) {
        qWarning("%s %s: %s", handled.method.data(), handled.path.data(), error.what());
        reply.refuse(500, error.what());
    }
}

void Connection::reject(const Refusal& refusal) {
    last = true;
    state = State::rejected;
    fault.reset();
    const auto body = QJsonDocument(QJsonObject{{"detail", refusal.detail}}).toJson(QJsonDocument::Compact);
    respond({.status = refusal.status, .headers = {{"Content-Type", "application/json"}}, .body = body});
}

void Connection::cut() {
    socket->abort();
}

void Connection::stopResponding() {
    disconnect(socket, &QSslSocket::readyRead, this, nullptr);
}

bool Connection::applyFault() {
    if (fault && fault->kind == Fault::handledThenCut) {
        cut();
        return true;
    }
    if (fault && fault->kind == Fault::garbage) {
        socket->write("Nothing that a client could read.\r\n\r\n");
        socket->disconnectFromHost();
        return true;
    }
    return false;
}

void Connection::writeHead(int status, const Headers& headers) {
    socket->skip(std::exchange(unread, 0));
    auto head = "HTTP/1.1 " + QByteArray::number(status) + (status < 400 ? " OK\r\n" : " Refused\r\n");
    for (const auto& [name, value] : headers)
        head += name + ": " + value + "\r\n";
    if (last)
        head += "Connection: close\r\n";
    socket->write(head + "\r\n");
}

void Connection::respond(const Response& response) {
    if (applyFault())
        return;
    if (response.file.isEmpty()) {
        auto buffer = std::make_unique<QBuffer>();
        buffer->setData(response.body);
        source = std::move(buffer);
    } else {
        source = std::make_unique<QFile>(response.file);
    }
    if (!source->open(QIODevice::ReadOnly))
        return respond({.status = 404, .body = R"({"detail":"Not Found"})"});

    auto status = response.status;
    auto headers = response.headers;
    const auto size = source->size();
    unsent = size;
    if (!response.file.isEmpty()) {
        headers["Accept-Ranges"] = "bytes";
        if (const auto part = parseRange(range, size)) {
            const auto [first, count] = *part;
            if (count <= 0)
                return respond(
                    {.status = 416, .headers = {{"Content-Range", "bytes */" + QByteArray::number(size)}}});
            status = 206;
            unsent = count;
            source->seek(first);
            headers["Content-Range"] = "bytes " + QByteArray::number(first) + '-' +
                                       QByteArray::number(first + count - 1) + '/' + QByteArray::number(size);
        }
    }
    const auto bodiless = status == 204 || status == 304;
    if (!bodiless)
        headers["Content-Length"] = QByteArray::number(unsent);
    writeHead(status, headers);

    if (headOnly || bodiless)
        unsent = 0;
    if (fault && fault->kind == Fault::truncated)
        unsent /= 2;
    if (fault && fault->kind == Fault::dripped)
        sendSlowly();
    else
        writeBody();
}

void Connection::writeBody() {
    if (!source || (fault && fault->kind == Fault::dripped))
        return;
    while (unsent > 0 && socket->bytesToWrite() + socket->encryptedBytesToWrite() < writeBuffer)
        if (!writePiece(writeBuffer))
            return cut();
    if (unsent == 0)
        finish();
}

void Connection::sendSlowly() {
    if (!isConnected())
        return;
    constexpr int pieces = 10;
    if (!writePiece(std::max(1LL, source->size() / pieces)))
        return cut();
    if (unsent == 0)
        finish();
    else
        QTimer::singleShot(fault->span / pieces, this, &Connection::sendSlowly);
}

bool Connection::writePiece(qint64 size) {
    const auto piece = source->read(std::min(size, unsent));
    unsent -= piece.size();
    socket->write(piece);
    return unsent == 0 || !piece.isEmpty();
}

void Connection::beginChunks(Headers headers) {
    if (applyFault())
        return;
    headers["Transfer-Encoding"] = "chunked";
    writeHead(200, headers);
}

void Connection::writeChunk(const QByteArray& piece) {
    if (!piece.isEmpty())
        socket->write(QByteArray::number(piece.size(), 16) + "\r\n" + piece + "\r\n");
}

void Connection::endChunks() {
    socket->write("0\r\n\r\n");
    finish();
}

void Connection::finish() {
    source.reset();
    if (state == State::rejected) {
        // The client may still be sending. If the connection were closed now, the response would get lost.
        QTimer::singleShot(std::chrono::seconds(1), this, [this] { socket->disconnectFromHost(); });
        return;
    }
    if (last || (fault && fault->kind == Fault::truncated))
        return socket->disconnectFromHost();
    fault.reset();
    state = State::head;
    if (socket->bytesAvailable() > 0)
        QMetaObject::invokeMethod(this, &Connection::read, Qt::QueuedConnection);
}

} // namespace service

#include "moc_Connection.cpp"
