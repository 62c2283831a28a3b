#pragma once

#include "GroupAction.h"

#include <QtQml/qqmlregistration.h>

struct Chat;
struct Person;

/// A change that an admin can make to a member of a group, and the texts to confirm it.
struct GroupMemberChange {
    Q_GADGET
    QML_VALUE_TYPE(groupMemberChange)
    /// The title in the member's menu.
    Q_PROPERTY(QString title MEMBER title)
    Q_PROPERTY(QString question MEMBER question)
    Q_PROPERTY(QString explanation MEMBER explanation)
    /// The title of the button that confirms the change.
    Q_PROPERTY(QString confirmation MEMBER confirmation)
    Q_PROPERTY(bool destructive MEMBER destructive)
public:
    GroupAction action{};
    QString title;
    QString question;
    QString explanation;
    QString confirmation;
    bool destructive = false;

    bool operator==(const GroupMemberChange&) const = default;

    static std::vector<GroupMemberChange> all(const ChatDetails& details, const QString& account,
                                              const Person& member, const Chat& chat);
};
