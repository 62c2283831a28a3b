#pragma once

#include "Clock.h"
#include "Failure.h"

#include <QUrl>
#include <chrono>
#include <functional>
#include <map>

class QNetworkAccessManager;

/// A request that got no whole answer.
class TransportFailure final : public Failure {
public:
    enum class Reason {
        notConnected,
        connectionLost,
        timedOut,
        cannotFindHost,
        cannotConnect,
        /// The other side can't prove that it is the service, or speaks no TLS.
        notTrusted,
        /// The address asks for a connection without TLS.
        notSecure,
        cannotLoad,
        badAnswer,
        tooLarge
    };
    explicit TransportFailure(Reason reason)
        : reason(reason) {}
    QString description() const override;
    int code() const override;

    Reason reason;
};

struct HttpRequest {
    QUrl url;
    QByteArray method = "GET";
    std::map<QString, QString> headers;
    std::optional<QByteArray> body;
    /// A file that is sent behind `body`, and what follows it.
    QString uploadFile;
    QByteArray uploadEnd;
    /// A file that receives the body of an answer with the status 200, once it is whole; what stands there is
    /// replaced. The response's own body stays empty.
    QString downloadTo;
    /// How long nothing may arrive or leave. The wait for a free connection does not count.
    std::chrono::seconds timeout{60};
    /// In bytes, of the answer's body. Otherwise an answer that is read as a whole ends at 64 MB, and a file
    /// at the 256 MB that people may send.
    std::optional<qint64> limit;
    /// How many are followed. With none, the answer that sends the request on is the answer.
    int redirects = 10;
    /// Bytes done and bytes in all (-1 when unknown), of the upload, else of the download.
    std::function<void(qint64 done, qint64 total)> progress;
};

struct HttpResponse {
    int status = 0;
    /// Where the answer came from, after redirects.
    QUrl url;
    /// With lower-case names.
    std::map<QString, QString> headers;
    QByteArray body;
};

/// An answer that is read while it arrives, such as server-sent events. Destroying it ends the transfer.
class HttpStream {
public:
    HttpStream(HttpStream&&) noexcept;
    ~HttpStream();

    /// Without the body.
    const HttpResponse& head() const;
    /// The next bytes; none at the end. Throws when the answer breaks off.
    Task<QByteArray> read();

private:
    friend class HttpSession;
    class Transfer;
    explicit HttpStream(std::unique_ptr<Transfer> transfer);

    std::unique_ptr<Transfer> transfer;
};

/// Sends requests over https; plain http is refused. Redirects are followed by hand: the authorization header
/// and a body that is no file go to no other host than the first. A body shorter than announced is a failure.
/// Only GET and HEAD may reach the service twice, when a connection breaks. Cancelling the waiting task ends
/// the transfer. Nothing is cached on disk, and no cookies or passwords are kept.
class HttpSession {
public:
    Task<HttpResponse> send(HttpRequest request);
    /// Goes on as soon as the answer begins, for answers that last.
    Task<HttpStream> open(HttpRequest request);

    /// Connections have shown to be dead, as after a tunnel. New requests take others, and what waits for an
    /// answer has to get a sign of life soon.
    static void distrustConnections();

    /// A certificate authority to trust beside the system's, for a service on this computer.
    static void trust(const QString& certificateFile);

private:
    /// Up to six to each host. They are left alone after a rest, since the computer may have slept, when the
    /// network has changed, and when one of them has died: a request could wait on them for an answer that
    /// can't come.
    struct Connections {
        std::shared_ptr<QNetworkAccessManager> use();

        std::shared_ptr<QNetworkAccessManager> manager;
        Clock::time_point lastUse;
        int doubt = 0;
    };
    static Task<HttpStream> begin(std::shared_ptr<QNetworkAccessManager> manager, HttpRequest request);

    // Apart, so that what takes long keeps nothing else waiting.
    Connections reads;
    Connections changes;
    Connections files;
    Connections streams;
};
