#include "TypingChats.h"

#include "Clock.h"
#include "MessageEvent.h"

void TypingChats::receive(const ChatEvent& event, const QString& account) {
    if (event.type == u"disconnected") {
        people.clear();
    } else if (event.conversation && announcesMessage(event)) {
        people.erase(*event.conversation);
    } else if (event.conversation && event.user && event.user != account) {
        if (event.type == u"typing.started") {
            auto& end = people[*event.conversation][*event.user];
            end.cancel();
            end = scope.start(expire(*event.conversation, *event.user));
        } else if (event.type == u"typing.stopped") {
            stop(*event.conversation, *event.user);
        }
    }
    update();
}

Task<> TypingChats::expire(QString chat, QString person) {
    co_await sleepFor(10s);
    stop(chat, person);
    update();
}

void TypingChats::stop(const QString& chat, const QString& person) {
    const auto found = people.find(chat);
    if (found != people.end() && found->second.erase(person) && found->second.empty())
        people.erase(found);
}

void TypingChats::update() {
    QSet<QString> now;
    for (const auto& [chat, typing] : people)
        now.insert(chat);
    chats = now;
}
