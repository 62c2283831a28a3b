#pragma once

#include <QJsonObject>
#include <QObject>
#include <functional>

class QProcess;

namespace service {

/// The program at the other end of a call, which listens and speaks. It ends with this object.
class CallProgram : public QObject {
public:
    /// `part` is the role that the program plays, including the "sdp" of the offer.
    CallProgram(const QString& program, const QJsonObject& part);
    ~CallProgram() override;

    /// Called with the session description (SDP) of the program.
    std::function<void(const QString& sdp)> onAnswer;
    /// Called when the program has ended by itself. May delete this object.
    std::function<void()> onEnded;

private:
    QProcess* const process;
};

} // namespace service
