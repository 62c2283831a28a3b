#include "CallProgram.h"

#include <QCoreApplication>
#include <QJsonDocument>
#include <QProcess>
#include <QTimer>

namespace service {

CallProgram::CallProgram(const QString& program, const QJsonObject& part)
    : process(new QProcess(this)) {
    process->setProcessChannelMode(QProcess::ForwardedErrorChannel);
    connect(process, &QProcess::readyReadStandardOutput, this, [this] {
        if (process->canReadLine())
            onAnswer(QJsonDocument::fromJson(process->readLine()).object()["sdp"].toString());
    });
    // Not from inside of `start`, when it can't be started.
    connect(
        process, &QProcess::stateChanged, this,
        [this](QProcess::ProcessState state) {
            // A copy: this object may go meanwhile.
            if (const auto ended = onEnded; state == QProcess::NotRunning)
                ended();
        },
        Qt::QueuedConnection);
    process->start(program, QStringList());
    process->write(QJsonDocument(part).toJson(QJsonDocument::Compact) + '\n');
}

CallProgram::~CallProgram() {
    process->disconnect(this);
    if (process->state() == QProcess::NotRunning)
        return;
    // It says goodbye and ends when nobody writes to it any more.
    process->setParent(QCoreApplication::instance());
    connect(process, &QProcess::finished, process, &QObject::deleteLater);
    QTimer::singleShot(std::chrono::seconds(3), process, &QProcess::kill);
    process->closeWriteChannel();
}

} // namespace service
