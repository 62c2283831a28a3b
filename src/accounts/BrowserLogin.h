#pragma once

#include "Account.h"
#include "SharedPromise.h"

#include <QObject>
#include <functional>

class QTcpServer;
class QTcpSocket;
class QUrl;

/// An attempt to sign in with the web browser, which returns the tokens to a port on this computer.
class BrowserLogin : public QObject {
    Q_OBJECT
public:
    /// `state` is a part of the address, and the browser has to return it unchanged.
    explicit BrowserLogin(QString state);
    ~BrowserLogin() override;

    /// Opens the browser, and waits until it returns the tokens. Cancelling the task ends the attempt.
    Task<TokenResponse> tokens(bool addAccount, std::function<bool(const QUrl&)> open);

    static QUrl loginURL(quint16 port, const QString& state, bool addAccount);
    /// Returns nothing if the request isn't the expected callback.
    static std::optional<TokenResponse> parse(const QByteArray& request, const QString& expectedState);

private:
    void accept(QTcpSocket* connection);
    void read(QTcpSocket* connection);

    QString state;
    std::unique_ptr<QTcpServer> listener;
    SharedPromise<TokenResponse> answer;
    TaskScope scope;
};
