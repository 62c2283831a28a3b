#pragma once

#include <QByteArray>
#include <QJsonObject>
#include <QJsonValue>
#include <QObject>
#include <QQmlEngine>
#include <QSocketNotifier>

/// The program that shows this page in its window. Both say what they have to say in lines of JSON.
class Messenger : public QObject {
    Q_OBJECT
public:
    Messenger();

    /// Something that the page posts, of whatever kind.
    Q_INVOKABLE void post(const QJsonValue& body);
    /// The page is seen.
    Q_INVOKABLE void shown();
    /// The keyboard has gone through the whole page, and past its end or its beginning.
    Q_INVOKABLE void leave(bool forward);

Q_SIGNALS:
    /// A document to run, as a string of JavaScript, and how large it is shown.
    void documentReceived(const QString& text, double zoom);
    /// The answer to something that was posted, as JavaScript has it.
    void receiptReceived(const QString& packet);
    /// The keyboard comes to the page, from before or from behind it.
    void entered(bool forward);

private:
    void read();
    void take(const QJsonObject& message);
    void press(const QJsonObject& key);
    /// False for what is too long.
    bool tell(const QJsonObject& message);

    QSocketNotifier input;
    QByteArray received;
};
