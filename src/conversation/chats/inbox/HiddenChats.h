#pragma once

#include "Chat.h"
#include "Observed.h"
#include "Session.h"

struct ChatMessage;

/// The chats that the user has hidden on this computer. A chat reappears with the next message that needs
/// attention.
class HiddenChats {
public:
    explicit HiddenChats(Session session);

    bool contains(const QString& chat) const { return markers.value().contains(chat); }
    void hide(const Chat& chat);
    void show(const QString& chat);
    /// Shows hidden chats again if their rows contain something new.
    void refresh(const QList<Chat>& rows);

    /// The chat that was hidden last, as long as `show` can undo that; otherwise empty.
    QProperty<QString> undo;

private:
    /// The state of the chat when it was hidden.
    struct Marker {
        std::optional<QString> message;
        QDateTime date;
        std::optional<qint64> sequence;
        bool operator==(const Marker&) const = default;
        BOOST_DESCRIBE_CLASS(Marker, (), (message, date, sequence), (), ())
    };
    struct Lookup {
        /// The id of the message to load next.
        QString message;
        RunningTask task;
    };
    enum class Change { none, some, unknown };

    static Change compareWithMarker(const Marker& marker, const Chat& row);
    static bool reveals(const ChatMessage& message, qint64 after);
    void lookUp(const Marker& marker, const Chat& row);
    Task<> lookUp(QString chat, qint64 after);
    void cancel(const QString& chat);
    void save(std::map<QString, Marker> changed);

    const Session session;
    const QString key;
    QProperty<std::map<QString, Marker>> markers;
    std::map<QString, Lookup> lookups;
    TaskScope scope;
};
