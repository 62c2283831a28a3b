#pragma once

#include "Chat.h"
#include "Person.h"

struct ChatDetails;

/// Whom a profile card is about: a person, or what stands in a row of the inbox.
struct ProfileSubject {
    Q_GADGET
    QML_VALUE_TYPE(profileSubject)
    Q_PROPERTY(QString name READ name)
public:
    std::optional<Person> known;
    /// The user has blocked them.
    bool isBlocked = false;
    Chat chat;

    static ProfileSubject of(Person person, bool blocked = false) {
        return {.known = std::move(person), .isBlocked = blocked};
    }
    static ProfileSubject of(Chat chat) { return {.chat = std::move(chat)}; }

    bool operator==(const ProfileSubject&) const = default;

    /// Empty when there is nobody.
    QString name() const;
    bool blocked() const;
    /// None for a group. What the service tells of a direct chat knows more than its row.
    std::optional<Person> person(const QString& account, const ChatDetails* details = nullptr) const;
    /// Whether the user may write to them.
    bool allowsMessage(const QString& account, const std::optional<Person>& profile) const;
};
