#pragma once

#include "Service.h"

namespace service {

/// The people of the sample world answer calls, each in their own way, and call whoever writes "call me" to
/// them.
class SampleCalls : public QObject {
public:
    explicit SampleCalls(Service& service);

    void read(const Chat& chat, const Message& message);

    /// How long they let it ring, and how soon they call back.
    std::chrono::milliseconds rings{6000};
    std::chrono::milliseconds hesitation{3000};

private:
    /// One of them, in their latest call in a chat.
    struct Talk {
        QString person;
        /// Comes after all ids that clients make, so that they make the offer.
        QString device;
        QString other = {};
        bool isVideo = false;
        bool hasCalled = false;
        /// They have picked up, or have called themselves.
        bool hasJoined = false;
        bool hasEnded = false;
        std::unique_ptr<CallProgram> program = {};
    };

    void follow(const Chat& chat, const QString& account, const CallSignal& signal);
    void ring(const QString& chat, const CallSignal& join, const Account& person);
    void call(const QString& chat, const QString& person, bool isVideo);
    /// Every few seconds until somebody answers.
    void announce(const QString& chat, const QString& device, int times);
    void answer(const QString& chat, const QString& offer);
    /// Does this to the call, if it is still the same and goes on.
    void later(std::chrono::milliseconds span, const QString& chat, std::function<void(Talk&)> act);
    void send(const QString& chat, const QString& signal, const QString& sdp = {});
    void end(Talk& talk);

    Service& service;
    std::map<QString, Talk> talks;
};

} // namespace service
