#pragma once

#include "ArtifactViewer.h"
#include "Clock.h"

#include <QProcess>
#include <QQuickItem>
#include <QTemporaryDir>

class QKeyEvent;

/// Runs the page of an artifact in a program of its own, which sees neither the person's files nor this
/// program. It draws into a place in our window, see `ArtifactPage`, and says what it has to say in lines of
/// JSON.
class PageProgram : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ArtifactViewer*, viewer)
    /// Where the page is seen. While it has the keyboard, the page gets the keys.
    OBSERVED(QQuickItem*, place)
    /// The page is there to be seen.
    DERIVED(bool, shown)

public:
    ~PageProgram() override;

    /// `display` names the Wayland display that it draws on.
    Q_INVOKABLE void start(const QString& display, double zoom, bool dark);
    Q_INVOKABLE bool isProcess(qint64 id) const { return process.processId() == id; }
    /// It does what no page does.
    Q_INVOKABLE void stop() { process.kill(); }
    /// The keyboard comes to the page, from before or from behind it.
    Q_INVOKABLE void enter(bool forward);

Q_SIGNALS:
    /// The keyboard has gone through the whole page.
    void left(bool forward);

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void read();
    void take(const QJsonObject& message);
    void press(const QKeyEvent& key);
    void tell(const QJsonObject& message);
    void finish();

    /// Where the engine's processes share memory: a folder of its own, for other programs share theirs beside
    /// it.
    QTemporaryDir memory{"/dev/shm/vyn-page-XXXXXX"};
    QProcess process;
    /// Of the last key or click in the page.
    std::optional<Clock::time_point> lastUse;
};
