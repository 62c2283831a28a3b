#pragma once

#include <QDesktopServices>
#include <QUrl>

/// Stands for the person's web browser. It keeps the address that it shall show.
class TestBrowser : public QObject {
    Q_OBJECT
public:
    TestBrowser() { QDesktopServices::setUrlHandler("https", this, "open"); }
    ~TestBrowser() override { QDesktopServices::unsetUrlHandler("https"); }
    Q_INVOKABLE void open(const QUrl& address) { shown = address; }

    QUrl shown;
};
