#pragma once

#include "Http.h"

/// A connection of text and binary frames over wss.
class WebSocket : public std::enable_shared_from_this<WebSocket> {
public:
    static std::shared_ptr<WebSocket> open(const QUrl& url);
    ~WebSocket();

    /// Waits until the socket is open and has taken the text.
    Task<> send(QByteArray text);
    /// The next frame, text as UTF-8. Throws `TransportFailure` when the connection has ended.
    Task<QByteArray> receive();
    /// A control frame; waits for the pong.
    Task<> ping();
    /// Ends the connection at once, with all that waits for it.
    void cancel();
    /// Ends it too, but what is sent here still gets out. That takes 2 seconds at the most, in which nobody
    /// has to hold the socket.
    void endWith(const std::vector<QByteArray>& texts);
    /// Of the other side's closing; 0 while it is open or when it was cut.
    int closeCode() const;

private:
    explicit WebSocket(const QUrl& url);

    class Connection;
    std::unique_ptr<Connection> connection;
};
