#pragma once

#include "Chats.h"
#include "Contacts.h"

#include <QTimer>

namespace service {

/// A message from one device of a call to another.
struct CallSignal {
    QString conversationId;
    /// "join", "offer", "answer", "leave" or "decline"
    QString signal;
    QString deviceId;
    /// Empty if the signal is for all devices of the other person.
    std::optional<QString> toDeviceId;
    std::optional<QString> sdp;
    std::optional<QString> callType;
};
BOOST_DESCRIBE_STRUCT(CallSignal, (), (conversationId, signal, deviceId, toDeviceId, sdp, callType))

/// Calls between people. Sound and pictures go directly from device to device. The service only passes on
/// their signals, and adds a message about the call to the chat.
class Calls {
public:
    Calls(World& world, Hub& hub, Chats& chats, const Contacts& contacts);

    /// Passes a signal on to all other devices of both people. Throws a `Refusal` if it isn't allowed.
    void relaySignal(const QString& account, const CallSignal& signal, const Channel* sender = nullptr);
    /// Whether the call from this device hasn't been answered yet.
    bool isRinging(const QString& chat, const QString& caller, const QString& device) const;

    /// Called for each signal. People of the sample world use this to answer calls.
    std::function<void(const Chat& chat, const QString& account, const CallSignal& signal)> onSignal;
    /// The timeout for calls whose devices have stopped responding. A calling device repeats its "join" every
    /// 5 s.
    std::chrono::milliseconds timeout{20000};

private:
    struct Running {
        QString caller;
        QString device;
        bool isVideo = false;
        QDateTime heard;
        /// The device that has answered.
        QString other = {};
        /// When the call was answered, or empty.
        std::optional<QDateTime> connected = {};
        /// Ended calls are kept until the next one in the chat, so that late signals don't start a new call.
        bool hasEnded = false;
    };

    void follow(const Chat& chat, const QString& account, const CallSignal& signal);
    void notifyMembers(const Chat& chat, const QString& account, const CallSignal& signal,
                       const Channel* sender = nullptr);
    void end(const Chat& chat, const QString& outcome);
    /// Ends calls whose devices have disappeared without a "leave".
    void endAbandonedCalls();

    World& world;
    Hub& hub;
    Chats& chats;
    const Contacts& contacts;
    /// The latest call of each chat, by the chat's id.
    std::map<QString, Running> calls;
    QTimer pulse;
};

/// The content of the message about a call. Without a duration, nobody has answered it.
QJsonObject callContent(bool isVideo, const QString& outcome, std::optional<qint64> seconds = {});

} // namespace service
