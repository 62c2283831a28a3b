#pragma once

#include "Service.h"

namespace service {

/// Lets the people of the sample world answer calls, each in their own way. They also call people who write
/// "call me" to them.
class SampleCalls : public QObject {
public:
    explicit SampleCalls(Service& service);

    void read(const Chat& chat, const Message& message);

    /// How long people let it ring, and how soon they call after being asked to.
    std::chrono::milliseconds rings{6000};
    std::chrono::milliseconds hesitation{3000};

private:
    /// The latest call of a sample person in a chat.
    struct Talk {
        QString person;
        /// Sorts after all ids of clients, so that the client makes the offer.
        QString device;
        QString other = {};
        bool isVideo = false;
        bool hasCalled = false;
        /// Whether the person has answered the call, or has started it.
        bool hasJoined = false;
        bool hasEnded = false;
        std::unique_ptr<CallProgram> program = {};
    };

    void follow(const Chat& chat, const QString& account, const CallSignal& signal);
    void ring(const QString& chat, const CallSignal& join, const Account& person);
    void call(const QString& chat, const QString& person, bool isVideo);
    /// Rings every few seconds until somebody answers.
    void announce(const QString& chat, const QString& device, int times);
    void answer(const QString& chat, const QString& offer);
    /// Calls `act` after this time, unless the call has ended or been replaced by then.
    void later(std::chrono::milliseconds span, const QString& chat, std::function<void(Talk&)> act);
    void send(const QString& chat, const QString& signal, const QString& sdp = {});
    void end(Talk& talk);

    Service& service;
    std::map<QString, Talk> talks;
};

} // namespace service
