#pragma once

#include "Failure.h"
#include "Task.h"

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
        notTrusted,
        cannotLoad,
        badAnswer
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
    /// A file that is sent as the body, in place of `body`.
    QString uploadFile;
    /// A file that receives the answer's body; what stands there is replaced.
    QString downloadTo;
    /// How long nothing may arrive or leave.
    std::chrono::seconds timeout{60};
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

/// Sends requests over https; plain http is refused. Redirects are followed by hand: the authorization header
/// goes to no other host than the first. A body shorter than announced is a failure. Cancelling the waiting
/// task ends the transfer. Nothing is cached on disk, and no cookies or passwords are kept.
class HttpSession {
public:
    HttpSession();
    ~HttpSession();

    Task<HttpResponse> send(HttpRequest request);

    /// A certificate authority to trust beside the system's, for a service on this computer.
    static void trust(const QString& certificateFile);

private:
    std::unique_ptr<QNetworkAccessManager> manager;
};
