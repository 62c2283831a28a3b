#pragma once

#include <QHostAddress>
#include <QTcpSocket>
#include <QUrl>

/// A connection that an agent's page makes through `PageProxy`. The page first sends a request with the name
/// of the host. The connection only goes to an address on the internet, or to `service`, the address of our
/// own service.
class PageConnection : public QObject {
    Q_OBJECT
public:
    /// `descriptor` is the socket for the page.
    PageConnection(int descriptor, QUrl service, QObject* parent);

    /// Whether the host isn't connected yet.
    bool isOpening() const { return opening; }

Q_SIGNALS:
    void opened();

private:
    void readRequest();
    void connectTo(const QList<QHostAddress>& found);
    void tryNextAddress();
    void open();
    void refuse();
    /// Passes everything on that arrives from one side.
    void relay(QTcpSocket* from, QTcpSocket* to);

    QTcpSocket* const page;
    QTcpSocket* const host;
    const QUrl service;
    QUrl target;
    QList<QHostAddress> addresses;
    bool opening = true;
};
