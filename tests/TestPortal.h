#pragma once

#include <QDBusConnection>
#include <QDBusVirtualObject>
#include <QUrl>
#include <QVariantMap>
#include <map>

/// Replaces the desktop portal and answers its dialogs. Without this object, tests run as if there were no
/// portal.
class TestPortal : public QDBusVirtualObject {
    Q_OBJECT
public:
    TestPortal();
    ~TestPortal() override;

    /// These set how the user answers the next dialogs. By default, the user cancels them.
    void choose(const QList<QUrl>& files);
    void answer(const QVariantMap& results);
    void neverAnswer() { response = -1; }

    /// The last request.
    QString method;
    QString title;
    QVariantMap options;
    /// Whether the program has closed a dialog itself.
    bool wasClosed = false;
    /// What the program currently inhibits, such as sleep, as flags by the path of each request.
    std::map<QString, uint> inhibited;

private:
    bool handleMessage(const QDBusMessage& message, const QDBusConnection& connection) override;
    QString introspect(const QString&) const override { return {}; }

    QDBusConnection bus;
    int inhibitions = 0;
    int response = 1;
    QVariantMap results;
};
