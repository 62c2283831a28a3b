#pragma once

#include <QThread>
#include <QUrl>

/// Connects an agent's page to the internet, but not to this computer or its network. The page's program runs
/// in a network namespace without any network, so it has to use this proxy. It runs in its own thread,
/// because a page can load a lot of data.
class PageProxy : public QThread {
public:
    /// The page's program sends the socket on which the proxy accepts connections through `program`, the
    /// other end of a Unix socket. If the program ends or the system forbids network namespaces, it sends
    /// nothing.
    explicit PageProxy(int program);
    ~PageProxy() override;

private:
    void run() override;

    const int program;
    const QUrl service;
};
