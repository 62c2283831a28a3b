#pragma once

#include "Observed.h"
#include "Task.h"

#include <QSet>
#include <map>

struct ChatEvent;

/// The chats in which somebody is typing, according to the realtime channel.
class TypingChats {
public:
    void receive(const ChatEvent& event, const QString& account);
    bool contains(const QString& chat) const { return chats.value().contains(chat); }

private:
    Task<> expire(QString chat, QString person);
    void stop(const QString& chat, const QString& person);
    void update();

    /// For each chat and person, the timeout that ends the typing.
    std::map<QString, std::map<QString, RunningTask>> people;
    QProperty<QSet<QString>> chats;
    TaskScope scope;
};
