#pragma once

#include <QJsonObject>
#include <QObject>
#include <functional>

class QProcess;

namespace service {

/// The other end of one call: a program that hears and speaks, and goes with this object.
class CallProgram : public QObject {
public:
    /// The part that it plays, with the "sdp" that it answers.
    CallProgram(const QString& program, const QJsonObject& part);
    ~CallProgram() override;

    /// Gets its own description.
    std::function<void(const QString& sdp)> onAnswer;
    /// It has ended by itself. May delete this object.
    std::function<void()> onEnded;

private:
    QProcess* const process;
};

} // namespace service
