#pragma once

#include "Http.h"

/// A WebSocket connection over wss, for text and binary frames.
class WebSocket : public std::enable_shared_from_this<WebSocket> {
public:
    static std::shared_ptr<WebSocket> open(const QUrl& url);
    ~WebSocket();

    /// Waits until the connection is open, and until the text has been sent.
    Task<> send(QByteArray text);
    /// Returns the next frame, and text as UTF-8. Throws `TransportFailure` if the connection has ended.
    Task<QByteArray> receive();
    /// Sends a ping, and waits for the pong.
    Task<> ping();
    /// Closes the connection immediately. Tasks that wait for it fail.
    void cancel();
    /// Sends these texts and closes the connection, which takes 2 seconds at most. The socket may be released
    /// immediately.
    void endWith(const std::vector<QByteArray>& texts);
    /// The code with which the other side has closed the connection, or 0 if it is open or was lost.
    int closeCode() const;

private:
    explicit WebSocket(const QUrl& url);

    class Connection;
    std::unique_ptr<Connection> connection;
};
