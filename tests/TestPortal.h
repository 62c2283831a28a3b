#pragma once

#include <QDBusConnection>
#include <QDBusVirtualObject>
#include <QUrl>
#include <QVariantMap>
#include <map>

/// Answers the questions that the desktop's own dialogs would ask the person. Without one of these the tests'
/// desktop has no such dialogs.
class TestPortal : public QDBusVirtualObject {
    Q_OBJECT
public:
    TestPortal();
    ~TestPortal() override;

    /// What the person answers from now on; at first they cancel.
    void choose(const QList<QUrl>& files);
    void answer(const QVariantMap& results);
    void takeTime() { response = -1; }

    /// What was asked last.
    QString method;
    QString title;
    QVariantMap options;
    /// The program closed a dialog itself.
    bool wasClosed = false;
    /// What the computer shall not do by itself now: as flags, by the paths that take them back.
    std::map<QString, uint> inhibited;

private:
    bool handleMessage(const QDBusMessage& message, const QDBusConnection& connection) override;
    QString introspect(const QString&) const override { return {}; }

    QDBusConnection bus;
    int inhibitions = 0;
    int response = 1;
    QVariantMap results;
};
