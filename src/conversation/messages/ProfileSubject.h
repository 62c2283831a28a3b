#pragma once

#include "Chat.h"
#include "Person.h"

struct ChatDetails;

/// The subject of a profile card: a person, or a chat in the inbox.
struct ProfileSubject {
    Q_GADGET
    QML_VALUE_TYPE(profileSubject)
    Q_PROPERTY(QString name READ name)
public:
    std::optional<Person> known;
    /// The user has blocked this person.
    bool isBlocked = false;
    Chat chat;

    static ProfileSubject of(Person person, bool blocked = false) {
        return {.known = std::move(person), .isBlocked = blocked};
    }
    static ProfileSubject of(Chat chat) { return {.chat = std::move(chat)}; }

    bool operator==(const ProfileSubject&) const = default;

    /// Empty if there is neither a person nor a chat.
    QString name() const;
    bool blocked() const;
    /// Returns nothing for groups. For direct chats, `details` contain more about the person than the row of
    /// the inbox.
    std::optional<Person> person(const QString& account, const ChatDetails* details = nullptr) const;
    /// Whether the user may write to this person or chat.
    bool allowsMessage(const QString& account, const std::optional<Person>& profile) const;
};
