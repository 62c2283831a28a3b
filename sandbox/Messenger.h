#pragma once

#include <QByteArray>
#include <QJsonObject>
#include <QJsonValue>
#include <QObject>
#include <QQmlEngine>
#include <QSocketNotifier>

/// The connection to the messenger, which shows this page in its window. Both sides send lines of JSON.
class Messenger : public QObject {
    Q_OBJECT
public:
    Messenger();

    /// Passes on a message that the page has posted.
    Q_INVOKABLE void post(const QJsonValue& body);
    /// Reports that the page is visible.
    Q_INVOKABLE void shown();
    /// Reports that the focus has moved past the end of the page, or past its beginning if `forward` is
    /// false.
    Q_INVOKABLE void leave(bool forward);

Q_SIGNALS:
    /// Emitted to show a document. `text` is its HTML as a JavaScript string.
    void documentReceived(const QString& text, double zoom);
    /// Emitted with the reply to a posted message, as a JavaScript expression.
    void receiptReceived(const QString& packet);
    /// Emitted when the focus enters the page, at its end if `forward` is false.
    void entered(bool forward);

private:
    void read();
    void handleMessage(const QJsonObject& message);
    void press(const QJsonObject& key);
    /// Returns false if the message is too long. The limit is in bytes.
    bool sendMessage(const QJsonObject& message, qsizetype maxLength = 1 << 20);

    QSocketNotifier input;
    QByteArray received;
};
