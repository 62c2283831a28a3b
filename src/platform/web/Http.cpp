#include "Http.h"

#include "Clock.h"
#include "Files.h"
#include "SystemEvents.h"
#include "Worker.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>
#include <QNetworkAccessManager>
#include <QNetworkInterface>
#include <QNetworkReply>
#include <QSslConfiguration>
#include <QTemporaryFile>
#include <filesystem>
#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/socket.h>

namespace {

using Reason = TransportFailure::Reason;

/// The size of the buffer for reading. If data arrives faster than it is read, the rest stays in the system's
/// buffers.
constexpr qint64 readBuffer = 1 << 20;
constexpr qint64 maxResponseSize = 64 << 20;
constexpr qint64 maxFileSize = 256 << 20;

/// The body of a request. It can be read only once: otherwise, QNetworkAccessManager would send the request
/// again when the connection is lost, although the service may already have handled it.
class RequestBody final : public QIODevice {
public:
    explicit RequestBody(const HttpRequest& request) {
        beginning.setData(request.body.value_or(QByteArray()));
        beginning.open(ReadOnly);
        end.setData(request.uploadEnd);
        end.open(ReadOnly);
        errno = 0;
        if (!request.uploadFile.isEmpty()) {
            file.setFileName(request.uploadFile);
            if (!file.open(ReadOnly))
                throw FileFailure(request.uploadFile, errno);
        }
        open(ReadOnly | Unbuffered);
    }

    qint64 size() const override { return beginning.size() + file.size() + end.size(); }
    bool seek(qint64) override { return false; }

private:
    qint64 readData(char* data, qint64 size) override {
        for (QIODevice* const part : {static_cast<QIODevice*>(&beginning), static_cast<QIODevice*>(&file)})
            if (part->isOpen() && !part->atEnd())
                return part->read(data, size);
        return end.read(data, size);
    }
    qint64 writeData(const char*, qint64) override { return -1; }

    QBuffer beginning;
    QFile file;
    QBuffer end;
};

bool isOffline() {
    return std::ranges::none_of(QNetworkInterface::allInterfaces(), [](const QNetworkInterface& interface) {
        const auto flags = interface.flags();
        return flags.testFlag(QNetworkInterface::IsRunning) && !flags.testFlag(QNetworkInterface::IsLoopBack);
    });
}

Reason reasonFor(QNetworkReply::NetworkError error) {
    switch (error) {
    case QNetworkReply::ConnectionRefusedError:
        return Reason::cannotConnect;
    case QNetworkReply::RemoteHostClosedError:
    case QNetworkReply::ContentReSendError:
        return Reason::connectionLost;
    case QNetworkReply::HostNotFoundError:
        return isOffline() ? Reason::notConnected : Reason::cannotFindHost;
    case QNetworkReply::TimeoutError:
        return Reason::timedOut;
    case QNetworkReply::SslHandshakeFailedError:
        return Reason::notTrusted;
    case QNetworkReply::ProtocolFailure:
        return Reason::badAnswer;
    default:
        return isOffline() ? Reason::notConnected : Reason::cannotConnect;
    }
}

/// Incremented when existing connections may be dead. `Connections` replaces its connections then.
int& suspicionCount() {
    static int count = 0;
    static const auto watch =
        QObject::connect(&SystemEvents::shared(), &SystemEvents::networkChanged, [] { ++count; });
    return count;
}

/// Checks all TCP connections of the program, because Qt provides no access to those of its requests. A
/// connection fails if the other side doesn't acknowledge anything for several seconds. Slow responses can
/// still arrive.
void checkConnections() {
    constexpr int seconds = 5;
    // The kernel doubles the delay before each retransmission, so these take at least six seconds.
    constexpr int maxRetransmissions = 5;
    for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd")) {
        const int socket = std::stoi(entry.path().filename().string());
        const auto set = [socket](int level, int option, int value) {
            ::setsockopt(socket, level, option, &value, sizeof(value));
        };
        tcp_info info{};
        socklen_t size = sizeof(info);
        if (::getsockopt(socket, IPPROTO_TCP, TCP_INFO, &info, &size) != 0)
            continue; // not a TCP connection
        if (info.tcpi_unacked == 0) {
            set(IPPROTO_TCP, TCP_KEEPIDLE, 1);
            set(IPPROTO_TCP, TCP_KEEPINTVL, 1);
            set(IPPROTO_TCP, TCP_KEEPCNT, seconds);
            set(SOL_SOCKET, SO_KEEPALIVE, 1);
        } else if (info.tcpi_notsent_bytes > 0) {
            // Large uploads wait longer, because they would have to start again.
            continue;
        } else if (info.tcpi_retransmits >= maxRetransmissions) {
            // The kernel would only apply a timeout at the next retransmission, which can take a minute.
            ::shutdown(socket, SHUT_RDWR);
        } else {
            set(IPPROTO_TCP, TCP_USER_TIMEOUT, seconds * 1000);
        }
    }
}

void requireSecure(const QUrl& url) {
    if (url.scheme() != "https")
        throw TransportFailure(Reason::notSecure);
}

bool isSameHost(const QUrl& one, const QUrl& other) {
    return one.host() == other.host() && one.port(443) == other.port(443);
}

/// Returns the target of a redirect, or nothing if the response isn't one.
std::optional<QUrl> redirection(const HttpResponse& response) {
    const auto location = response.headers.find("location");
    const auto& status = response.status;
    const auto redirects = status == 301 || status == 302 || status == 303 || status == 307 || status == 308;
    if (location == response.headers.end() || !redirects)
        return std::nullopt;
    return response.url.resolved(QUrl(location->second));
}

void redirect(HttpRequest& request, int status, const QUrl& url) {
    requireSecure(url);
    const bool isSame = isSameHost(request.url, url);
    if (!isSame)
        std::erase_if(request.headers, [](const auto& header) {
            return header.first.compare("authorization", Qt::CaseInsensitive) == 0;
        });
    request.url = url;
    if ((status == 303 && request.method != "HEAD") || (status < 303 && request.method == "POST")) {
        request.method = "GET";
        request.body.reset();
        request.uploadFile.clear();
        request.uploadEnd.clear();
    }
    // Never send a body to another host, because it may contain a password or a token.
    if (!isSame && request.body && request.uploadFile.isEmpty())
        throw TransportFailure(Reason::badAnswer);
}

QNetworkRequest prepare(const HttpRequest& request) {
    QNetworkRequest prepared(request.url);
    prepared.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    prepared.setAttribute(QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::Manual);
    prepared.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
    prepared.setAttribute(QNetworkRequest::AuthenticationReuseAttribute, QNetworkRequest::Manual);
    // With HTTP/2, Qt could send a request twice that must be sent only once.
    prepared.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    // The length of a compressed response couldn't be checked.
    if (!request.downloadTo.isEmpty())
        prepared.setRawHeader("Accept-Encoding", "identity");
    for (const auto& [name, value] : request.headers)
        prepared.setRawHeader(name.toUtf8(), value.toUtf8());
    return prepared;
}

QNetworkReply* dispatch(QNetworkAccessManager& manager, const HttpRequest& request) {
    const auto prepared = prepare(request);
    if (request.method == "GET")
        return manager.get(prepared);
    if (request.method == "HEAD")
        return manager.head(prepared);
    auto body = std::make_unique<RequestBody>(request);
    auto* const reply = manager.sendCustomRequest(prepared, request.method, body.get());
    body.release()->setParent(reply);
    return reply;
}

/// Saves a response's body to a temporary file in the same folder, and renames that when it is complete.
Task<> save(HttpStream& stream, QString path) {
    const auto file = std::make_shared<QTemporaryFile>(QFileInfo(path).absolutePath() + "/XXXXXX");
    const auto check = [path](bool done) {
        if (!done)
            throw FileFailure(path, errno);
    };
    co_await inBackground([file, check] { check(file->open()); });
    while (true) {
        const auto piece = co_await stream.read();
        if (piece.isEmpty())
            break;
        co_await inBackground([file, check, piece] { check(file->write(piece) == piece.size()); });
    }
    co_await inBackground([file, check, path] {
        check(file->flush());
        check(std::rename(QFile::encodeName(file->fileName()).data(), QFile::encodeName(path).data()) == 0);
        file->setAutoRemove(false);
    });
}

} // namespace

QString TransportFailure::description() const {
    const auto text = [](const char* source) {
        return QCoreApplication::translate("TransportFailure", source);
    };
    switch (reason) {
    case Reason::notConnected:
        return text(QT_TRANSLATE_NOOP("TransportFailure", "The Internet connection appears to be offline."));
    case Reason::connectionLost:
        return text(QT_TRANSLATE_NOOP("TransportFailure", "The network connection was lost."));
    case Reason::timedOut:
        return text(QT_TRANSLATE_NOOP("TransportFailure", "The request timed out."));
    case Reason::cannotFindHost:
        return text(QT_TRANSLATE_NOOP("TransportFailure", "The server could not be found."));
    case Reason::cannotConnect:
        return text(QT_TRANSLATE_NOOP("TransportFailure", "Could not connect to the server."));
    case Reason::notTrusted:
        return text(
            QT_TRANSLATE_NOOP("TransportFailure", "A secure connection to the server could not be made."));
    case Reason::notSecure:
        return text(QT_TRANSLATE_NOOP("TransportFailure", "The address does not use a secure connection."));
    case Reason::cannotLoad:
        return text(QT_TRANSLATE_NOOP("TransportFailure", "The address could not be opened."));
    case Reason::badAnswer:
        return text(QT_TRANSLATE_NOOP("TransportFailure", "There was a bad response from the server."));
    case Reason::tooLarge:
        return text(QT_TRANSLATE_NOOP("TransportFailure", "The answer of the server is too large."));
    }
    Q_UNREACHABLE();
}

int TransportFailure::code() const {
    return static_cast<int>(reason) + 1;
}

/// A single request, without its redirects.
class HttpStream::Transfer {
public:
    Transfer(std::shared_ptr<QNetworkAccessManager> manager, const HttpRequest& request)
        : manager(std::move(manager))
        , progress(request.progress)
        , timeout(request.timeout)
        , limit(request.limit.value_or(std::numeric_limits<qint64>::max()))
        , reply(dispatch(*this->manager, request)) {
        reply->setReadBufferSize(readBuffer);
        QObject::connect(reply, &QNetworkReply::metaDataChanged, &receiver, [this] { handleData(); });
        QObject::connect(reply, &QNetworkReply::readyRead, &receiver, [this] { handleData(); });
        QObject::connect(reply, &QNetworkReply::finished, &receiver, [this] { handleData(); });
        // Until one of these signals, the request may wait for a free connection, so its timeout hasn't
        // started.
        QObject::connect(reply, &QNetworkReply::socketStartedConnecting, &receiver,
                         [this] { restartTimeout(); });
        QObject::connect(reply, &QNetworkReply::requestSent, &receiver, [this] { restartTimeout(); });
        uploads = !request.uploadFile.isEmpty() || !request.body.value_or(QByteArray()).isEmpty();
        QObject::connect(reply, &QNetworkReply::uploadProgress, &receiver, [this](qint64 sent, qint64 total) {
            uploaded = {sent, total};
            handleData();
        });
        scope.start(watch());
    }

    ~Transfer() {
        reply->disconnect(&receiver);
        if (reply->error() == QNetworkReply::NoError)
            reply->abort();
        reply->deleteLater();
    }

    /// Waits for the headers of the response.
    Task<> begin() {
        while (!hasHead() && !reply->isFinished() && !timedOut) {
            co_await change;
            // Don't call this from the signal, because the callback may delete the transfer.
            if (uploads && progress && uploaded.second > 0)
                progress(uploaded.first, uploaded.second);
        }
        throwIfFailed();
        head.status = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
        head.url = reply->url();
        for (const auto& [name, value] : reply->rawHeaderPairs())
            head.headers[QString::fromUtf8(name).toLower()] = QString::fromUtf8(value);
        const auto length = head.headers.find("content-length");
        if (length != head.headers.end() && reply->operation() != QNetworkAccessManager::HeadOperation)
            expected = length->second.toLongLong();
        checkSize(expected);
    }

    Task<QByteArray> read() {
        while (reply->bytesAvailable() == 0 && !reply->isFinished() && !timedOut)
            co_await change;
        const auto piece = reply->readAll();
        received += piece.size();
        checkSize(received);
        if (piece.isEmpty()) {
            throwIfFailed();
            // Qt may report no error when the connection is lost during a download.
            if (expected >= 0 && received != expected)
                throw TransportFailure(Reason::connectionLost);
        } else if (progress && !uploads) {
            progress(received, expected);
        }
        co_return piece;
    }

    /// Reads the rest of a short response, so that the connection can be used for the next request. Ignores
    /// errors.
    Task<> skip() {
        for (qint64 skipped = 0; skipped < readBuffer && !reply->isFinished() && !timedOut;) {
            skipped += reply->readAll().size();
            co_await change;
        }
    }

    HttpResponse head;

private:
    bool hasHead() const { return reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).isValid(); }

    void restartTimeout() {
        lastSign = Clock::now();
        started.resolve({});
    }

    void handleData() {
        restartTimeout();
        std::exchange(change, {}).resolve({});
    }

    void checkSize(qint64 size) const {
        if (size > limit)
            throw TransportFailure(Reason::tooLarge);
    }

    Task<> watch() {
        co_await started;
        while (Clock::now() < lastSign + timeout)
            co_await sleepUntil(lastSign + timeout);
        // Also replace the other connections, on which the next request could wait just as long.
        ++suspicionCount();
        timedOut = true;
        handleData();
    }

    void throwIfFailed() const {
        if (timedOut)
            throw TransportFailure(Reason::timedOut);
        const auto error = reply->error();
        // The errors from `ContentAccessDenied` on only repeat the status of the response.
        const auto ofConnection = error < QNetworkReply::ContentAccessDenied;
        if (error != QNetworkReply::NoError && (ofConnection || !hasHead()))
            throw TransportFailure(reasonFor(error));
    }

    std::shared_ptr<QNetworkAccessManager> manager;
    std::function<void(qint64, qint64)> progress;
    Clock::duration timeout;
    qint64 limit;
    QNetworkReply* reply;
    QObject receiver;
    SharedPromise<std::monostate> change;
    SharedPromise<std::monostate> started;
    Clock::time_point lastSign;
    bool timedOut = false;
    bool uploads = false;
    std::pair<qint64, qint64> uploaded;
    qint64 received = 0;
    /// -1 if the response doesn't contain its length.
    qint64 expected = -1;
    TaskScope scope;
};

HttpStream::HttpStream(std::unique_ptr<Transfer> transfer)
    : transfer(std::move(transfer)) {}
HttpStream::HttpStream(HttpStream&&) noexcept = default;
HttpStream::~HttpStream() = default;

const HttpResponse& HttpStream::head() const {
    return transfer->head;
}

Task<QByteArray> HttpStream::read() {
    return transfer->read();
}

std::shared_ptr<QNetworkAccessManager> HttpSession::Connections::use() {
    constexpr auto rest = 60s;
    const auto now = Clock::now();
    if (!manager || now - lastUse > rest || doubt != suspicionCount())
        manager = std::make_shared<QNetworkAccessManager>();
    lastUse = now;
    doubt = suspicionCount();
    return manager;
}

Task<HttpStream> HttpSession::begin(std::shared_ptr<QNetworkAccessManager> manager, HttpRequest request) {
    requireSecure(request.url);
    for (int redirects = 0; redirects <= request.redirects; ++redirects) {
        HttpStream stream(std::make_unique<HttpStream::Transfer>(manager, request));
        co_await stream.transfer->begin();
        const auto next = redirection(stream.head());
        if (!next || request.redirects == 0)
            co_return stream;
        co_await stream.transfer->skip();
        redirect(request, stream.head().status, *next);
    }
    throw TransportFailure(Reason::badAnswer);
}

Task<HttpStream> HttpSession::open(HttpRequest request) {
    return begin(streams.use(), std::move(request));
}

Task<HttpResponse> HttpSession::send(HttpRequest request) {
    const auto downloadTo = request.downloadTo;
    if (!request.limit)
        request.limit = downloadTo.isEmpty() ? maxResponseSize : maxFileSize;
    const auto lasts = !downloadTo.isEmpty() || !request.uploadFile.isEmpty();
    auto& connections = lasts ? files : request.method == "GET" ? reads : changes;
    auto stream = co_await begin(connections.use(), std::move(request));
    auto response = stream.head();
    if (!downloadTo.isEmpty()) {
        if (response.status == 200)
            co_await save(stream, downloadTo);
        else
            co_await stream.transfer->skip();
        co_return response;
    }
    while (true) {
        const auto piece = co_await stream.read();
        if (piece.isEmpty())
            co_return response;
        response.body += piece;
    }
}

void HttpSession::dropStaleConnections() {
    ++suspicionCount();
    checkConnections();
}

void HttpSession::trust(const QString& certificateFile) {
    auto configuration = QSslConfiguration::defaultConfiguration();
    const auto known = configuration.caCertificates();
    const auto added = QSslCertificate::fromPath(certificateFile);
    if (std::ranges::all_of(added, [&](const auto& certificate) { return known.contains(certificate); }))
        return;
    // Pass the path, so that Qt still loads the system's own certificates when they are needed.
    configuration.addCaCertificates(certificateFile);
    QSslConfiguration::setDefaultConfiguration(configuration);
}
