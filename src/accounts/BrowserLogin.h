#pragma once

#include "Account.h"
#include "Answer.h"

#include <QObject>
#include <functional>

class QTcpServer;
class QTcpSocket;
class QUrl;

/// One attempt to sign in through the web browser, which comes back with the tokens to a port on this
/// computer.
class BrowserLogin : public QObject {
    Q_OBJECT
public:
    /// The state goes out with the address and must come back unchanged.
    explicit BrowserLogin(QString state);
    ~BrowserLogin() override;

    /// Opens the browser and waits for it, for five minutes at the most. Cancelling the task ends the
    /// attempt.
    Task<TokenResponse> tokens(bool addAccount, std::function<bool(const QUrl&)> open);

    static QUrl loginURL(quint16 port, const QString& state, bool addAccount);
    /// None when the request is not the expected callback.
    static std::optional<TokenResponse> parse(const QByteArray& request, const QString& expectedState);

private:
    void accept(QTcpSocket* connection);
    void read(QTcpSocket* connection);

    QString state;
    std::unique_ptr<QTcpServer> listener;
    Answer<TokenResponse> answer;
    TaskScope scope;
};
