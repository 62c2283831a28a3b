#pragma once

#include "Clock.h"
#include "Failure.h"

#include <QUrl>
#include <chrono>
#include <functional>
#include <map>

class QNetworkAccessManager;

/// A request that failed, or whose response is incomplete.
class TransportFailure final : public Failure {
public:
    enum class Reason {
        notConnected,
        connectionLost,
        timedOut,
        cannotFindHost,
        cannotConnect,
        /// The server's certificate isn't trusted, or the server doesn't support TLS.
        notTrusted,
        /// The address isn't https.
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
    /// A file that is sent after `body`, and the data after the file.
    QString uploadFile;
    QByteArray uploadEnd;
    /// The path for saving the response's body, if the status is 200. An existing file is only replaced after
    /// the download is complete. `HttpResponse::body` stays empty.
    QString downloadTo;
    /// The longest time without sending or receiving data. Waiting for a free connection doesn't count.
    std::chrono::seconds timeout{60};
    /// The maximum size of the response's body in bytes. The default is 64 MB, or 256 MB for downloads:
    /// people can't send larger files.
    std::optional<qint64> limit;
    /// How many redirects are followed. If 0, a redirect is returned as the response.
    int redirects = 10;
    /// Reports the progress in bytes: that of the upload, or of the download if there is no upload. `total`
    /// is -1 if it is unknown.
    std::function<void(qint64 done, qint64 total)> progress;
};

struct HttpResponse {
    int status = 0;
    /// The address of the response, after redirects.
    QUrl url;
    /// The names are in lower case.
    std::map<QString, QString> headers;
    QByteArray body;
};

/// A response that is read while it arrives, such as server-sent events. Deleting it cancels the transfer.
class HttpStream {
public:
    HttpStream(HttpStream&&) noexcept;
    ~HttpStream();

    /// The status and the headers, without a body.
    const HttpResponse& head() const;
    /// Returns the next part of the body, or empty at the end. Throws if the response is incomplete.
    Task<QByteArray> read();

private:
    friend class HttpSession;
    class Transfer;
    explicit HttpStream(std::unique_ptr<Transfer> transfer);

    std::unique_ptr<Transfer> transfer;
};

/// Sends requests over https, and refuses plain http. Only the first host gets the authorization header and a
/// body, except a file; redirects to other hosts don't pass them on. A response that is shorter than
/// announced is an error. When a connection is lost, only GET and HEAD requests are sent again. Cancelling
/// the task cancels the transfer. There is no cache on disk, and no cookies or passwords are stored.
class HttpSession {
public:
    Task<HttpResponse> send(HttpRequest request);
    /// Returns as soon as the response begins, for long responses.
    Task<HttpStream> open(HttpRequest request);

    /// Call this when connections may be dead, for example because another one is. New requests use new
    /// connections. Pending requests fail soon if their connection is dead, and otherwise continue.
    static void dropStaleConnections();

    /// Trusts an additional certificate authority, for a service on this computer.
    static void trust(const QString& certificateFile);

private:
    /// Up to six connections to each host. They are replaced after they have been idle for a while (the
    /// computer may have been asleep), when the network has changed, and when one of them is dead. Otherwise,
    /// a request could wait for a response that can't arrive.
    struct Connections {
        std::shared_ptr<QNetworkAccessManager> use();

        std::shared_ptr<QNetworkAccessManager> manager;
        Clock::time_point lastUse;
        int doubt = 0;
    };
    static Task<HttpStream> begin(std::shared_ptr<QNetworkAccessManager> manager, HttpRequest request);

    // Separate connections, so that slow requests don't block the others.
    Connections reads;
    Connections changes;
    Connections files;
    Connections streams;
};
