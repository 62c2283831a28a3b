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
    // Queued, because QProcess emits the signal inside `start` if the program can't be started.
    connect(
        process, &QProcess::stateChanged, this,
        [this](QProcess::ProcessState state) {
            // Copy the function, because it may delete this object.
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
    // The program leaves the call and ends as soon as its input is closed.
    process->setParent(QCoreApplication::instance());
    connect(process, &QProcess::finished, process, &QObject::deleteLater);
    QTimer::singleShot(std::chrono::seconds(3), process, &QProcess::kill);
    process->closeWriteChannel();
}

} // namespace service
