#include "CapturedLog.h"

#include <gtest/gtest.h>

namespace {

CapturedLog* current = nullptr;

} // namespace

CapturedLog::CapturedLog(QByteArray component, QStringList secrets)
    : component(std::move(component))
    , secrets(std::move(secrets))
    , previousFilter(QLoggingCategory::installFilter(nullptr))
    , previousHandler(qInstallMessageHandler(receive)) {
    current = this;
    QLoggingCategory::installFilter(switchOn);
}

CapturedLog::~CapturedLog() {
    QLoggingCategory::installFilter(previousFilter);
    qInstallMessageHandler(previousHandler);
    current = nullptr;
}

QStringList CapturedLog::lines() const {
    const QMutexLocker locker(&mutex);
    return received;
}

void CapturedLog::switchOn(QLoggingCategory* category) {
    current->previousFilter(category);
    if (category->categoryName() != current->component)
        return;
    category->setEnabled(QtInfoMsg, true);
    category->setEnabled(QtCriticalMsg, true);
}

void CapturedLog::receive(QtMsgType type, const QMessageLogContext& context, const QString& line) {
    if (context.category == current->component)
        current->add(line);
    else
        current->previousHandler(type, context, line);
}

void CapturedLog::add(const QString& line) {
    for (const auto& secret : secrets)
        EXPECT_FALSE(line.contains(secret)) << "Logged: " << line.toStdString();
    const QMutexLocker locker(&mutex);
    received += line;
}
