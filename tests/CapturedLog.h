#pragma once

#include <QLoggingCategory>
#include <QMutex>
#include <QStringList>

/// Captures the log of one component, even if it is disabled. Only one object can exist at a time.
class CapturedLog {
public:
    /// The test fails if a line contains one of the secrets.
    explicit CapturedLog(QByteArray component, QStringList secrets = {});
    ~CapturedLog();

    QStringList lines() const;

private:
    static void switchOn(QLoggingCategory* category);
    static void receive(QtMsgType type, const QMessageLogContext& context, const QString& line);
    void add(const QString& line);

    const QByteArray component;
    const QStringList secrets;
    const QLoggingCategory::CategoryFilter previousFilter;
    const QtMessageHandler previousHandler;
    /// Any thread may log.
    mutable QMutex mutex;
    QStringList received;
};
