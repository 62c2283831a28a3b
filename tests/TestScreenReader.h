#pragma once

#include <QDBusConnection>
#include <QObject>

/// Simulates a desktop on which a screen reader is running, until `stop` is called.
class TestScreenReader : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.a11y.Status")
    Q_PROPERTY(bool ScreenReaderEnabled MEMBER isRunning)
public:
    TestScreenReader();
    ~TestScreenReader() override;

    void stop();

private:
    QDBusConnection bus;
    bool isRunning = true;
};
