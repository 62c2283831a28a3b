#pragma once

#include <QDBusConnection>
#include <QDBusVirtualObject>
#include <QVariantList>

/// Decides who is the computer's user, in the place of the desktop and its dialog. Without one of these the
/// tests' desktop can't ask.
class TestAuthority : public QDBusVirtualObject {
    Q_OBJECT
public:
    enum class Reply { yes, no, cannotAsk, never };

    TestAuthority();
    ~TestAuthority() override;

    Reply reply = Reply::yes;
    /// What came with the last question.
    QVariantList asked;
    bool wasCancelled = false;

private:
    bool handleMessage(const QDBusMessage& message, const QDBusConnection& connection) override;
    QString introspect(const QString&) const override { return {}; }

    QDBusConnection bus;
};
