#pragma once

#include "ArtifactViewer.h"
#include "Clock.h"
#include "PageProxy.h"

#include <QProcess>
#include <QQuickItem>
#include <QTemporaryDir>

class QKeyEvent;

/// Runs the page of an artifact in a separate program, which can access neither the person's files nor this
/// program. It draws into an area of our window, see `ArtifactPage`, and exchanges lines of JSON with us.
class PageProgram : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set only once.
    OBSERVED(ArtifactViewer*, viewer)
    /// The item that shows the page. While it has the focus, its keys are sent to the page.
    OBSERVED(QQuickItem*, place)
    /// The page is ready to be shown.
    DERIVED(bool, shown)

public:
    ~PageProgram() override;

    /// `display` is the name of the Wayland display that the page draws on.
    Q_INVOKABLE void start(const QString& display, double zoom, bool dark);
    Q_INVOKABLE bool isProcess(qint64 id) const { return process.processId() == id; }
    /// Called if the program does something that no normal page does.
    Q_INVOKABLE void stop() { process.kill(); }
    /// Moves the focus into the page, to its beginning or its end.
    Q_INVOKABLE void focusPage(bool forward);

Q_SIGNALS:
    /// Emitted when the focus leaves the page at its end or its beginning.
    void focusLeft(bool forward);

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void read();
    void handleMessage(const QJsonObject& message);
    void sendKey(const QKeyEvent& key);
    void sendMessage(const QJsonObject& message);
    void finish();

    /// The folder in which the processes of the browser engine share memory. It is a separate one, because
    /// other programs use `/dev/shm`, too.
    QTemporaryDir memory{"/dev/shm/vyn-page-XXXXXX"};
    QProcess process;
    std::unique_ptr<PageProxy> proxy;
    /// The time of the last key or click in the page.
    std::optional<Clock::time_point> lastUse;
};
