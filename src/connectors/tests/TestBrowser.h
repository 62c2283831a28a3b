#pragma once

#include <QDesktopServices>
#include <QObject>
#include <QUrl>

/// Replaces the web browser, and remembers the address that it was asked to open.
class TestBrowser : public QObject {
    Q_OBJECT
public:
    TestBrowser() { QDesktopServices::setUrlHandler("https", this, "open"); }
    ~TestBrowser() override { QDesktopServices::unsetUrlHandler("https"); }
    Q_INVOKABLE void open(const QUrl& address) { shown = address; }

    QUrl shown;
};
