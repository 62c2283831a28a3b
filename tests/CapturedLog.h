#pragma once

#include <QLoggingCategory>
#include <QMutex>
#include <QStringList>

/// What one component logs, in place of the real log, even when it is switched off. One exists at a time.
class CapturedLog {
public:
    /// The test fails when a line holds one of the secrets.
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
