#pragma once

#include "Chats.h"
#include "Contacts.h"

#include <QTimer>

namespace service {

/// What one device of a call tells another.
struct CallSignal {
    QString conversationId;
    /// "join", "offer", "answer", "leave" or "decline"
    QString signal;
    QString deviceId;
    /// None for every device of the other person.
    std::optional<QString> toDeviceId;
    std::optional<QString> sdp;
    std::optional<QString> callType;
};
BOOST_DESCRIBE_STRUCT(CallSignal, (), (conversationId, signal, deviceId, toDeviceId, sdp, callType))

/// Calls between people. They talk from device to device: the service passes on what these tell each other,
/// and writes into the chat how the call went.
class Calls {
public:
    Calls(World& world, Hub& hub, Chats& chats, const Contacts& contacts);

    /// To all other devices of both people. Throws a `Refusal`.
    void pass(const QString& account, const CallSignal& signal, const Channel* sender = nullptr);
    /// Whether this device still waits for somebody to answer.
    bool isRinging(const QString& chat, const QString& caller, const QString& device) const;

    /// The people of the sample world listen here.
    std::function<void(const Chat& chat, const QString& account, const CallSignal& signal)> onSignal;
    /// A call has ended when its people were not heard of for so long. A device that calls repeats its "join"
    /// every 5 s.
    std::chrono::milliseconds patience{20000};

private:
    struct Running {
        QString caller;
        QString device;
        bool isVideo = false;
        QDateTime heard;
        /// The device that has answered.
        QString other = {};
        /// Since when they talk.
        std::optional<QDateTime> connected = {};
        /// Stays until the next call in the chat: what was on its way shall not begin another.
        bool hasEnded = false;
    };

    void follow(const Chat& chat, const QString& account, const CallSignal& signal);
    void tell(const Chat& chat, const QString& account, const CallSignal& signal,
              const Channel* sender = nullptr);
    void end(const Chat& chat, const QString& outcome);
    /// For those who have vanished without a word.
    void look();

    World& world;
    Hub& hub;
    Chats& chats;
    const Contacts& contacts;
    /// The latest of each chat.
    std::map<QString, Running> calls;
    QTimer pulse;
};

/// What stands in the chat after a call. Without a duration nobody has talked.
QJsonObject callContent(bool isVideo, const QString& outcome, std::optional<qint64> seconds = {});

} // namespace service
