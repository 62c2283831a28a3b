#pragma once

#include <QDBusConnection>
#include <QDBusVirtualObject>
#include <QVariantList>

/// Replaces polkit, which asks for the user's password. Without this object, tests run as if it were missing.
class TestAuthority : public QDBusVirtualObject {
    Q_OBJECT
public:
    enum class Reply { yes, no, cannotAsk, never };

    TestAuthority();
    ~TestAuthority() override;

    Reply reply = Reply::yes;
    /// The arguments of the last request.
    QVariantList asked;
    bool wasCancelled = false;

private:
    bool handleMessage(const QDBusMessage& message, const QDBusConnection& connection) override;
    QString introspect(const QString&) const override { return {}; }

    QDBusConnection bus;
};
