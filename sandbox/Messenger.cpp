#include "Messenger.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QJsonArray>
#include <QJsonDocument>
#include <QKeyEvent>
#include <QMimeData>
#include <QWindow>
#include <cstdio>
#include <unistd.h>

namespace {

/// Marks text that came from the user's clipboard, and needn't be copied back there.
const auto pasted = QStringLiteral("application/x-vyn-pasted");

/// In bytes. People couldn't review a longer action before it is sent, and the service refuses 256 KB.
constexpr qsizetype maxActionLength = 250'000;

/// The value as a JavaScript expression.
QString script(const QJsonValue& value) {
    const auto list = QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact);
    return QString::fromUtf8(list.sliced(1, list.size() - 2));
}

} // namespace

Messenger::Messenger()
    : input(STDIN_FILENO, QSocketNotifier::Read) {
    connect(&input, &QSocketNotifier::activated, this, &Messenger::read);
    const auto* const clipboard = QGuiApplication::clipboard();
    connect(clipboard, &QClipboard::dataChanged, this, [this, clipboard] {
        if (clipboard->ownsClipboard() && !clipboard->mimeData()->hasFormat(pasted))
            sendMessage({{"kind", "copied"}, {"text", clipboard->text()}});
    });
}

void Messenger::read() {
    QByteArray part(1 << 20, Qt::Uninitialized);
    const auto size = ::read(STDIN_FILENO, part.data(), size_t(part.size()));
    if (size <= 0) {
        input.setEnabled(false);
        QCoreApplication::quit();
        return;
    }
    received.append(part.constData(), size);
    if (!QByteArrayView(part).first(size).contains('\n'))
        return;
    auto lines = received.split('\n');
    received = lines.takeLast();
    for (const auto& line : lines)
        handleMessage(QJsonDocument::fromJson(line).object());
}

void Messenger::handleMessage(const QJsonObject& message) {
    const auto kind = message["kind"].toString();
    if (kind == u"document")
        Q_EMIT documentReceived(script(message["html"]), message["zoom"].toDouble(1));
    else if (kind == u"receipt")
        Q_EMIT receiptReceived(script(message["packet"]));
    else if (kind == u"enter")
        Q_EMIT entered(message["forward"].toBool());
    else if (kind == u"key")
        press(message);
}

void Messenger::press(const QJsonObject& key) {
    auto* const window = QGuiApplication::focusWindow();
    if (!window)
        return;
    // The page only gets the user's clipboard when something is pasted into it.
    if (key.contains("clipboard")) {
        auto* const content = new QMimeData;
        content->setText(key["clipboard"].toString());
        content->setData(pasted, {});
        QGuiApplication::clipboard()->setMimeData(content);
    }
    QKeyEvent event(key["pressed"].toBool() ? QEvent::KeyPress : QEvent::KeyRelease, key["key"].toInt(),
                    Qt::KeyboardModifiers(key["modifiers"].toInt()), quint32(key["scanCode"].toInt()), 0, 0,
                    key["text"].toString(), key["repeats"].toBool());
    QCoreApplication::sendEvent(window, &event);
}

void Messenger::post(const QJsonValue& body) {
    if (sendMessage({{"kind", "posted"}, {"body", body}}, maxActionLength))
        return;
    // Answer with an error, otherwise the page would wait forever.
    Q_EMIT receiptReceived(script(QJsonObject{{"channel", body["channel"]},
                                              {"kind", "receipt"},
                                              {"id", body["id"]},
                                              {"error", "This is too large to review."}}));
}

void Messenger::shown() {
    sendMessage({{"kind", "shown"}});
}

void Messenger::leave(bool forward) {
    sendMessage({{"kind", "left"}, {"forward", forward}});
}

bool Messenger::sendMessage(const QJsonObject& message, qsizetype maxLength) {
    const auto line = QJsonDocument(message).toJson(QJsonDocument::Compact) + '\n';
    if (line.size() > maxLength)
        return false;
    std::fwrite(line.constData(), 1, size_t(line.size()), stdout);
    std::fflush(stdout);
    return true;
}

#include "moc_Messenger.cpp"
