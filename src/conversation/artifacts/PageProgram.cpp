#include "PageProgram.h"

#include "Clipboard.h"
#include "HelperPrograms.h"
#include "Json.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QJsonDocument>
#include <QKeyEvent>
#include <QQuickWindow>
#include <QRegularExpression>
#include <fcntl.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

/// In bytes. The page's program doesn't forward longer messages.
constexpr qint64 maxLineLength = 4 << 20;

/// In bytes, twice the size of the largest page. A hacked page could send actions and never read the answers,
/// which then fill the memory of this program.
constexpr qint64 maxUnread = 128 << 20;

/// How long after a key or a click the page may write to the clipboard.
constexpr auto copyTimeout = 5s;

/// The environment for the page's program. It only contains what the page needs, because other variables may
/// contain secrets, such as keys of other services.
QProcessEnvironment environment(const QString& display, bool dark) {
    static const QRegularExpression common("^(LANG|LANGUAGE|LC_.*|TZ|PATH|XDG_RUNTIME_DIR)$");
    const auto own = QProcessEnvironment::systemEnvironment();
    QProcessEnvironment passed;
    for (const auto& name : own.keys())
        if (common.match(name).hasMatch())
            passed.insert(name, own.value(name));
    passed.insert("QT_QPA_PLATFORM", "wayland");
    passed.insert("WAYLAND_DISPLAY", display);
    passed.insert("QT_WAYLAND_DISABLE_WINDOWDECORATION", "1");
    passed.insert("QT_QUICK_BACKEND", "software");
    passed.insert(
        "QTWEBENGINE_CHROMIUM_FLAGS",
        QStringLiteral("--enable-features=OverlayScrollbar --blink-settings=preferredColorScheme=%1")
            .arg(dark ? 0 : 1));
    return passed;
}

} // namespace

PageProgram::~PageProgram() {
    process.disconnect(this);
    // The program has no unsaved data, and has to end before its display does.
    process.terminate();
    if (!process.waitForFinished(1000)) {
        process.kill();
        process.waitForFinished();
    }
}

void PageProgram::start(const QString& display, double zoom, bool dark) {
    connect(viewer, &ArtifactViewer::replied, this,
            [this](const QJsonObject& packet) { sendMessage({{"kind", "receipt"}, {"packet", packet}}); });
    connect(&process, &QProcess::readyReadStandardOutput, this, &PageProgram::read);
    connect(&process, &QProcess::finished, this, &PageProgram::finish);
    connect(&process, &QProcess::errorOccurred, this, [this](QProcess::ProcessError error) {
        if (error == QProcess::FailedToStart)
            finish();
    });
    place->window()->installEventFilter(this);
    process.setStandardErrorFile(QProcess::nullDevice());
    process.setProcessEnvironment(environment(display, dark));
    int ends[2] = {-1, -1};
    socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
    // Only this program may inherit the socket.
    process.setChildProcessModifier([end = ends[1]] { fcntl(end, F_SETFD, 0); });
    process.start(helperProgram("vyn-page"), {memory.path(), QString::number(ends[1])});
    close(ends[1]);
    proxy = std::make_unique<PageProxy>(ends[0]);
    sendMessage({{"kind", "document"}, {"html", viewer->document.value()->runtimeHtml}, {"zoom", zoom}});
}

void PageProgram::finish() {
    Log("ChatArtifact").error("The page has ended. Code %1", process.exitCode());
    viewer->invalidate();
}

// Messages from the page

void PageProgram::read() {
    while (process.canReadLine())
        handleMessage(QJsonDocument::fromJson(process.readLine()).object());
    if (process.bytesAvailable() > maxLineLength)
        process.kill();
}

void PageProgram::handleMessage(const QJsonObject& message) {
    const auto kind = message["kind"].toString();
    if (kind == u"posted")
        viewer->receive(message["body"].toObject());
    else if (kind == u"copied" && lastUse && Clock::now() < *lastUse + copyTimeout)
        Clipboard().copy(message["text"].toString());
    else if (kind == u"left")
        Q_EMIT focusLeft(message["forward"].toBool());
    else if (kind == u"shown")
        shown = true;
}

// Messages to the page

void PageProgram::sendMessage(const QJsonObject& message) {
    process.write(compactJson(message) + '\n');
    if (process.bytesToWrite() > maxUnread)
        process.kill();
}

void PageProgram::focusPage(bool forward) {
    sendMessage({{"kind", "enter"}, {"forward", forward}});
}

bool PageProgram::eventFilter(QObject*, QEvent* event) {
    if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonRelease) {
        const auto at = static_cast<QMouseEvent*>(event)->scenePosition();
        if (place.value() && place->contains(place->mapFromScene(at)))
            lastUse = Clock::now();
    }
    const bool isKey = event->type() == QEvent::KeyPress || event->type() == QEvent::KeyRelease;
    if (!isKey || !place.value() || !place->hasActiveFocus())
        return false;
    lastUse = Clock::now();
    sendKey(*static_cast<QKeyEvent*>(event));
    return true;
}

/// Sends a key to the page. The Wayland display would ignore the person's keyboard layout.
void PageProgram::sendKey(const QKeyEvent& key) {
    QJsonObject message{{"kind", "key"},
                        {"pressed", key.type() == QEvent::KeyPress},
                        {"key", key.key()},
                        {"modifiers", int(key.modifiers())},
                        {"scanCode", int(key.nativeScanCode())},
                        {"text", key.text()},
                        {"repeats", key.isAutoRepeat()}};
    if (const_cast<QKeyEvent&>(key).matches(QKeySequence::Paste))
        message["clipboard"] = QGuiApplication::clipboard()->text();
    sendMessage(message);
}

#include "moc_PageProgram.cpp"
