#include "BrowserLogin.h"

#include "Clock.h"
#include "Hosts.h"
#include "Http.h"
#include "SameUserConnection.h"

#include <QCoreApplication>
#include <QRegularExpression>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>
#include <QUrlQuery>
#include <QUuid>

namespace {

constexpr qsizetype maxRequestSize = 65536;

QByteArray page(bool accepted) {
    const auto body =
        (accepted ? QCoreApplication::translate(
                        "BrowserLogin", "Return to Vyn OS to finish signing in. You can close this tab.")
                  : QCoreApplication::translate("BrowserLogin", "Invalid sign-in link. Try again in Vyn OS."))
            .toUtf8();
    return QByteArray("HTTP/1.1 ") + (accepted ? "200 OK" : "400 Bad Request") +
           "\r\nContent-Type: text/plain; charset=utf-8\r\nCache-Control: no-store\r\nConnection: close"
           "\r\nContent-Length: " +
           QByteArray::number(body.size()) + "\r\n\r\n" + body;
}

} // namespace

BrowserLogin::BrowserLogin(QString state)
    : state(std::move(state)) {}

BrowserLogin::~BrowserLogin() = default;

QUrl BrowserLogin::loginURL(quint16 port, const QString& state, bool addAccount) {
    QUrlQuery query{{"from", "desktop"},
                    {"type", "signIn"},
                    {"state", state},
                    {"nonce", QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper()},
                    {"redirect_uri", QString("http://127.0.0.1:%1/callback").arg(port)}};
    if (addAccount)
        query.addQueryItem("addAccount", "1");
    QUrl url("https://" + Hosts::current().web);
    url.setPath("/login");
    url.setQuery(query);
    return url;
}

std::optional<TokenResponse> BrowserLogin::parse(const QByteArray& request, const QString& expectedState) {
    static const QRegularExpression lineEnd("[\\n\\v\\f\\r\\x{85}\\x{2028}\\x{2029}]");
    const auto text = QString::fromUtf8(request);
    const auto pieces = text.left(text.indexOf(lineEnd)).split(' ', Qt::SkipEmptyParts);
    if (pieces.size() != 3 || pieces[0] != u"GET" || !pieces[1].startsWith("/callback?"))
        return std::nullopt;
    const QUrl target(pieces[1], QUrl::StrictMode);
    if (!target.isValid() || target.path() != u"/callback" || !target.hasQuery())
        return std::nullopt;

    const QUrlQuery query(target);
    const auto value = [&](const QString& name) -> std::optional<QString> {
        const auto values = query.allQueryItemValues(name, QUrl::FullyDecoded);
        return values.size() == 1 ? std::optional(values.first()) : std::nullopt;
    };
    const auto token = value("token");
    if (value("state") != expectedState || query.hasQueryItem("error") || !token || token->isEmpty() ||
        std::ranges::any_of(*token, [](QChar character) { return character.isSpace(); }))
        return std::nullopt;
    return TokenResponse{.accessToken = *token, .refreshToken = value("refresh_token")};
}

Task<TokenResponse> BrowserLogin::tokens(bool addAccount, std::function<bool(const QUrl&)> open) {
    // The time limit of the whole attempt, including the start of the browser.
    scope.start([this]() -> Task<> {
        co_await sleepFor(300s);
        answer.fail(std::make_exception_ptr(TransportFailure(TransportFailure::Reason::timedOut)));
    });
    listener = std::make_unique<QTcpServer>();
    connect(listener.get(), &QTcpServer::newConnection, this, [this] {
        while (auto* connection = listener->nextPendingConnection())
            accept(connection);
    });
    if (!listener->listen(QHostAddress::LocalHost))
        throw TransportFailure(TransportFailure::Reason::cannotConnect);
    if (!open(loginURL(listener->serverPort(), state, addAccount)))
        throw TransportFailure(TransportFailure::Reason::cannotLoad);

    const auto tokens = co_await answer;
    listener->close();
    co_return tokens;
}

void BrowserLogin::accept(QTcpSocket* connection) {
    // Otherwise, the listener deletes the connection before the last page has been sent.
    connection->setParent(nullptr);
    connect(connection, &QTcpSocket::disconnected, connection, &QObject::deleteLater);
    // `state` is visible to all users of this computer in the browser's command line. Another user could
    // answer with the tokens of their own account.
    if (!isConnectionFromSameUser(connection->peerAddress(), connection->peerPort(), connection->localPort()))
        return connection->abort();
    connect(connection, &QTcpSocket::readyRead, this, [this, connection] { read(connection); });
    QTimer::singleShot(10'000, connection, [connection] { connection->abort(); });
}

void BrowserLogin::read(QTcpSocket* connection) {
    if (answer.isResolved() || connection->bytesAvailable() > maxRequestSize) {
        connection->abort();
        return;
    }
    const auto request = connection->peek(maxRequestSize);
    if (!request.contains("\r\n\r\n"))
        return;
    connection->readAll();
    disconnect(connection, &QTcpSocket::readyRead, this, nullptr);

    const auto tokens = parse(request, state);
    connection->write(page(tokens.has_value()));
    connection->disconnectFromHost();
    if (tokens)
        answer.resolve(*tokens);
}

#include "moc_BrowserLogin.cpp"
